import { computed, reactive, ref, shallowRef } from 'vue'
import { useAnswer } from '@/kit/answer'
import { inform } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { reLaunchTo, usePage } from '@/kit/pages'
import { consultation_report, drug_user_get } from '@/types/endpoints'
import { ConsultationStep, type QuestionnaireReport, type TranscriptLine } from '@/types/pharmacy'
import type { ChatStart, ConsultationHolder } from '../../parts/holders'
import { byBuyer, byDoctor, opening, questionsAbout, type Details } from './questions'

/** Milliseconds until the doctor's next question appears. */
const PAUSE = 500
/** Milliseconds for which a button ignores further taps, so that a double tap doesn't answer the next question. */
const READING = 1000

/** Asks the questions one by one. After the last answer, sends the conversation to the hospital and opens the chat. */
export function useQuestionnaire(about: NonNullable<ConsultationHolder['consultation']>) {
  const { doctor, orderId, uId, diagnosis, txtdrugs } = about
  const { whenFront } = usePage()
  const questions = questionsAbout(about)
  const person = useAnswer(() => call('GET', drug_user_get, { id: uId }))
  const answers = shallowRef<TranscriptLine[]>([])
  const allergy = ref('')
  const typing = shallowRef<Details>()
  const isSent = ref(false)
  const hasFailed = ref(false)

  const question = computed(() => questions[Math.min(answers.value.length, questions.length - 1)]!)
  const isDone = computed(() => answers.value.length === questions.length)
  const isThinking = ref(false)

  const chats = computed<TranscriptLine[]>(() => {
    if (!person.data) return []
    const talk = questions.slice(0, answers.value.length + 1).flatMap(({ asks }, at) => {
      const given = answers.value[at]
      if (isThinking.value && at === answers.value.length) return []
      return [byDoctor(asks), ...(given ? [given] : [])]
    })
    return [...opening(about, doctor, person.data), ...talk]
  })
  const report = (state: QuestionnaireReport['state']): { from: string } => ({
    from: JSON.stringify({
      peopleId: person.data?.id ?? uId,
      allergy: allergy.value,
      orderId,
      doctorId: doctor.id ?? '',
      chats: chats.value,
      diagnosis,
      txtdrugs,
      state,
    } satisfies QuestionnaireReport),
  })

  /** Idempotent: sending the report again after a dropped response opens the same chat. */
  const finish = oneAtATime(async () => {
    hasFailed.value = false
    const opened = await callOrNotify('POST', consultation_report, report(ConsultationStep.questionsAnswered))
    if (!opened.ok || !opened.data) return void (hasFailed.value = true)
    isSent.value = true
    const start: ChatStart = { access: opened.data, doctor, transcript: chats.value }
    // `reLaunchTo` closes all pages, so wait until the user has returned from any other page.
    whenFront(() => reLaunchTo('prescription/inquiry/index', { orderId }, { row: start }))
  })

  async function say(text: string) {
    answers.value = [...answers.value, byBuyer(text)]
    if (isDone.value) return finish()
    isThinking.value = true
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
    isThinking.value = false
  }
  const resting = new Set<boolean>()
  function answer(isYes: boolean) {
    if (!person.data || isThinking.value || isDone.value || resting.has(isYes)) return
    resting.add(isYes)
    setTimeout(() => resting.delete(isYes), READING)
    const { yes, no, said = no, refusal, details } = question.value
    if (!isYes && refusal) void inform(refusal)
    else if (isYes && details) typing.value = details
    else void say(isYes ? yes : said)
  }
  function write(text: string) {
    const details = typing.value
    typing.value = undefined
    if (!text || !details) return
    if (details.isAllergy) allergy.value = text
    void say(text)
  }
  /** Tells the hospital that the user has left before the end. */
  const leave = () => isSent.value || void call('POST', consultation_report, report(ConsultationStep.questionsLeft))

  void person.load()
  return reactive({ person, chats, question, typing, isDone, hasFailed, finish, answer, write, leave })
}
