/** Data that the pharmacy's pages pass to each other. Health data is passed in memory only, never in a URL. */
import type { Id } from '@/types/account'
import type { ChatAccess, DiseaseChip, DrugUser, OnlineDoctor, OrderDrug, TranscriptLine } from '@/types/pharmacy'

/** Exposed fields of the page for which the user selects a patient. */
export interface DrugUserFields {
  drugUsers: DrugUser | undefined
  /** Whether the user has selected the patient. Otherwise it is the first one in the list. */
  choice: boolean
}

export interface SubmittedConsultation {
  orderId: Id
  /** Id of the patient. */
  uId: Id
  diagnosis: DiseaseChip[]
  txtdrugs: OrderDrug[]
  doctor: OnlineDoctor
}
/** Exposed field of the consultation form, which the questionnaire page reads. */
export interface ConsultationFields {
  consultation: SubmittedConsultation | undefined
}

/** Passed by the questionnaire to the chat with the doctor. */
export interface ChatStart {
  access: ChatAccess
  doctor: OnlineDoctor
  transcript: TranscriptLine[]
}
