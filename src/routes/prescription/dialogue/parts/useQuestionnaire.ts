import { computed, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { reLaunchTo, usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { consultation_report, drug_user_get } from '@/types/endpoints'
import { ConsultationStep, type QuestionnaireReport, type TranscriptLine } from '@/types/pharmacy'
import type { ChatStart, SubmittedConsultation } from '../../parts/passedData'
import { buyerLine, doctorLine, openingLines, questionsAbout, type DetailsField } from './questions'

/** Time until the doctor's next question appears. */
const QUESTION_DELAY_MS = 500
/** Time for which a button ignores further taps, so that a double tap doesn't answer the next question. */
const TAP_LOCK_MS = 1000

/**
 * Asks the questions one by one. After the last answer, sends the conversation to the server, and opens the chat with
 * the doctor if that succeeds.
 */
export function useQuestionnaire(consultation: SubmittedConsultation) {
  const { doctor, orderId, uId, diagnosis, txtdrugs } = consultation
  const { whenActive } = usePage()
  const questions = questionsAbout(consultation)
  const patient = useResource(() => call('GET', drug_user_get, { id: uId }))
  const replies = shallowRef<TranscriptLine[]>([])
  const allergy = ref('')
  const detailsField = shallowRef<DetailsField>()
  const hasSubmitFailed = ref(false)

  const question = computed(() => questions[Math.min(replies.value.length, questions.length - 1)]!)
  const isComplete = computed(() => replies.value.length === questions.length)
  const isDoctorTyping = ref(false)

  /** All messages so far: the introduction, then each question with its reply. */
  const chats = computed<TranscriptLine[]>(() => {
    if (!patient.data) return []
    const questionLines = questions.slice(0, replies.value.length + 1).flatMap(({ prompt }, index) => {
      const reply = replies.value[index]
      if (isDoctorTyping.value && index === replies.value.length) return []
      return [doctorLine(prompt), ...(reply ? [reply] : [])]
    })
    return [...openingLines(consultation, doctor, patient.data), ...questionLines]
  })
  const createReport = (state: QuestionnaireReport['state']): { from: string } => ({
    from: JSON.stringify({
      peopleId: patient.data?.id ?? uId,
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
  const submitReport = oneAtATime(async () => {
    hasSubmitFailed.value = false
    const response = await callOrNotify('POST', consultation_report, createReport(ConsultationStep.questionsAnswered))
    if (!response.ok || !response.data) return void (hasSubmitFailed.value = true)
    const start: ChatStart = { access: response.data, doctor, transcript: chats.value }
    // `reLaunchTo` closes all pages, so wait until the user has returned from any other page.
    whenActive(() => reLaunchTo('prescription/inquiry/index', { orderId }, { row: start }))
  })

  async function addReply(text: string) {
    replies.value = [...replies.value, buyerLine(text)]
    if (isComplete.value) return submitReport()
    isDoctorTyping.value = true
    await new Promise((resolve) => setTimeout(resolve, QUESTION_DELAY_MS))
    isDoctorTyping.value = false
  }
  /** Contains true while the "yes" button ignores taps, and false while the "no" button does. */
  const lockedButtons = new Set<boolean>()
  function answerQuestion(isYes: boolean) {
    if (!patient.data || isDoctorTyping.value || isComplete.value || lockedButtons.has(isYes)) return
    lockedButtons.add(isYes)
    setTimeout(() => lockedButtons.delete(isYes), TAP_LOCK_MS)
    const { yesLabel, noLabel, noMessage = noLabel, refusal, details } = question.value
    if (!isYes && refusal) void showAlert(refusal)
    else if (isYes && details) detailsField.value = details
    else void addReply(isYes ? yesLabel : noMessage)
  }
  function submitDetails(text: string) {
    const details = detailsField.value
    detailsField.value = undefined
    if (!text || !details) return
    if (details.isAllergy) allergy.value = text
    void addReply(text)
  }
  /**
   * Reports to the server that the user has left before answering all questions. Does nothing after the last answer: the
   * consultation may have begun, even if the response is missing. Does nothing for signed-out users either, for whom the
   * refused request would open the sign-in page.
   */
  function reportLeaving() {
    if (isComplete.value || !signedInUserId()) return
    void call('POST', consultation_report, createReport(ConsultationStep.questionsAbandoned))
  }

  void patient.load()
  return reactive({
    patient,
    chats,
    question,
    detailsField,
    isComplete,
    hasSubmitFailed,
    submitReport,
    answerQuestion,
    submitDetails,
    reportLeaving,
  })
}
