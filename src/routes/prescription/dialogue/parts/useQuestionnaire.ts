import { computed, reactive, ref, shallowRef } from 'vue'
import { useAnswer } from '@/kit/answer'
import { inform } from '@/kit/dialogs'
import { call, callAloud } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { reLaunchTo, usePage } from '@/kit/pages'
import { consultation_report, drug_user_get } from '@/types/endpoints'
import { ConsultationStep, type QuestionnaireReport, type TranscriptLine } from '@/types/pharmacy'
import type { ChatStart, ConsultationHolder } from '../../parts/holders'
import { byBuyer, byDoctor, opening, questionsAbout, type Details } from './questions'

/** How long the doctor seems to think. */
const PAUSE = 500
/** Until then the same button isn't meant for the next question, which nobody has read yet. */
const READING = 1000

/** Asks one question after the other; with the last answer all that was said goes to the hospital, and the chat opens. */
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

  /** The same report opens the same chat, so a lost answer costs nothing but another try. */
  const finish = oneAtATime(async () => {
    hasFailed.value = false
    const opened = await callAloud('POST', consultation_report, report(ConsultationStep.questionsAnswered))
    if (!opened.ok || !opened.data) return void (hasFailed.value = true)
    isSent.value = true
    const start: ChatStart = { access: opened.data, doctor, transcript: chats.value }
    // It closes all pages, so not while the user is writing on another one.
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
  /** The hospital hears also of who goes before the end. */
  const leave = () => isSent.value || void call('POST', consultation_report, report(ConsultationStep.questionsLeft))

  void person.load()
  return reactive({ person, chats, question, typing, isDone, hasFailed, finish, answer, write, leave })
}
