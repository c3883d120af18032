import { computed, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { reLaunchTo, usePage } from '@/kit/pages'
import { consultation_report, drug_user_get } from '@/types/endpoints'
import { ConsultationStep, type QuestionnaireReport, type TranscriptLine } from '@/types/pharmacy'
import type { ChatStart, ConsultationHolder } from '../../parts/holders'
import { buyerLine, doctorLine, openingLines, questionsAbout, type Details } from './questions'

/** Milliseconds until the doctor's next question appears. */
const QUESTION_DELAY = 500
/** Milliseconds for which a button ignores further taps, so that a double tap doesn't answer the next question. */
const TAP_LOCK = 1000

/** Asks the questions one by one. After the last answer, sends the conversation to the hospital and opens the chat. */
export function useQuestionnaire(consultation: NonNullable<ConsultationHolder['consultation']>) {
  const { doctor, orderId, uId, diagnosis, txtdrugs } = consultation
  const { whenActive } = usePage()
  const questions = questionsAbout(consultation)
  const person = useResource(() => call('GET', drug_user_get, { id: uId }))
  const answers = shallowRef<TranscriptLine[]>([])
  const allergy = ref('')
  const openField = shallowRef<Details>()
  const isSent = ref(false)
  const hasFailed = ref(false)

  const question = computed(() => questions[Math.min(answers.value.length, questions.length - 1)]!)
  const isDone = computed(() => answers.value.length === questions.length)
  const isDoctorTyping = ref(false)

  const chats = computed<TranscriptLine[]>(() => {
    if (!person.data) return []
    const talk = questions.slice(0, answers.value.length + 1).flatMap(({ prompt }, index) => {
      const reply = answers.value[index]
      if (isDoctorTyping.value && index === answers.value.length) return []
      return [doctorLine(prompt), ...(reply ? [reply] : [])]
    })
    return [...openingLines(consultation, doctor, person.data), ...talk]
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
    const response = await callOrNotify('POST', consultation_report, report(ConsultationStep.questionsAnswered))
    if (!response.ok || !response.data) return void (hasFailed.value = true)
    isSent.value = true
    const start: ChatStart = { access: response.data, doctor, transcript: chats.value }
    // `reLaunchTo` closes all pages, so wait until the user has returned from any other page.
    whenActive(() => reLaunchTo('prescription/inquiry/index', { orderId }, { row: start }))
  })

  async function addReply(text: string) {
    answers.value = [...answers.value, buyerLine(text)]
    if (isDone.value) return finish()
    isDoctorTyping.value = true
    await new Promise((resolve) => setTimeout(resolve, QUESTION_DELAY))
    isDoctorTyping.value = false
  }
  const lockedButtons = new Set<boolean>()
  function answer(isYes: boolean) {
    if (!person.data || isDoctorTyping.value || isDone.value || lockedButtons.has(isYes)) return
    lockedButtons.add(isYes)
    setTimeout(() => lockedButtons.delete(isYes), TAP_LOCK)
    const { yes, no, noMessage = no, refusal, details } = question.value
    if (!isYes && refusal) void showAlert(refusal)
    else if (isYes && details) openField.value = details
    else void addReply(isYes ? yes : noMessage)
  }
  function submitDetails(text: string) {
    const details = openField.value
    openField.value = undefined
    if (!text || !details) return
    if (details.isAllergy) allergy.value = text
    void addReply(text)
  }
  /** Tells the hospital that the user has left before the end. */
  const leave = () =>
    isSent.value || void call('POST', consultation_report, report(ConsultationStep.questionsAbandoned))

  void person.load()
  return reactive({ person, chats, question, openField, isDone, hasFailed, finish, answer, submitDetails, leave })
}
