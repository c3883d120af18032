import type { Id } from '@/types/account'
import type { ChatAccess, DiseaseChip, DrugUser, OnlineDoctor, OrderDrug, TranscriptLine } from '@/types/pharmacy'

/** What a page offers (`defineExpose`) for which somebody is chosen who takes the medicine. */
export interface DrugUserHolder {
  drugUsers: DrugUser | undefined
  /** The user has chosen them; otherwise it is the first one of the list. */
  choice: boolean
}

/**
 * What the questions before the chat read of the form below them. It is about somebody's health, and so travels in memory
 * alone: never in an address.
 */
export interface ConsultationHolder {
  consultation:
    | { orderId: Id; uId: Id; diagnosis: DiseaseChip[]; txtdrugs: OrderDrug[]; doctor: OnlineDoctor }
    | undefined
}

/** What the questions hand to the chat, in memory alone. */
export interface ChatStart {
  access: ChatAccess
  doctor: OnlineDoctor
  transcript: TranscriptLine[]
}
