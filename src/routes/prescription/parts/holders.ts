import type { Id } from '@/types/account'
import type { ChatAccess, DiseaseChip, DrugUser, OnlineDoctor, OrderDrug, TranscriptLine } from '@/types/pharmacy'

/** Exposed fields of the page for which the user selects a patient. */
export interface DrugUserHolder {
  drugUsers: DrugUser | undefined
  /** Whether the user has selected the patient. Otherwise it is the first one in the list. */
  choice: boolean
}

/**
 * Exposed field of the consultation form, which the questionnaire page reads. Health data is passed in memory only,
 * never in a URL.
 */
export interface ConsultationHolder {
  consultation:
    | { orderId: Id; uId: Id; diagnosis: DiseaseChip[]; txtdrugs: OrderDrug[]; doctor: OnlineDoctor }
    | undefined
}

/** Data that the questionnaire passes to the chat, in memory only. */
export interface ChatStart {
  access: ChatAccess
  doctor: OnlineDoctor
  transcript: TranscriptLine[]
}
