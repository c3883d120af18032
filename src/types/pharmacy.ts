/** Prescription medicine: patients, the consultation form, and the chat with the doctor. */
import type { Flag, Id } from './account'

/** Patient: person for whom the user buys prescription medicine, such as the user or a relative. */
export interface DrugUser {
  id: Id
  name: string
  tel?: string
  /** 18 characters. */
  idCard?: string
  /** 1: male, 0: female. */
  sex?: Flag | `${Flag}`
  age?: number
  /** "1990-03-07" */
  birthday?: string
  /** Relationship to the user. */
  label?: string
  isDefault?: Flag
}
export type DrugUserDraft = Omit<DrugUser, 'id'> & { id?: Id }

/** Disease that the user can select in the consultation form. */
export interface DiseaseChip {
  name: string
  /** Missing if the user has typed the disease, or if it comes from a drug in the order. */
  id?: Id | ''
  /** Whether the disease is selected. */
  active?: boolean
}

/** Prescription medicine in an order. */
export interface OrderDrug {
  drugName?: string
  number?: number
  unit?: string
  spec?: string
  imgUrl?: string
  /** Diseases that the drug treats, comma-separated. */
  label?: string
}

export interface OnlineDoctor {
  id?: Id
  /** The doctor's user id in the messaging service, through which users chat with doctors. */
  uuid?: string
  name?: string
  img?: string
  /** Department of the hospital. */
  depart?: string
  title?: string
  goodAt?: string
}

/** Response of the hospital's server. The app's server forwards it as a part of its own response. */
export interface HospitalPart {
  code: number
  /** JSON text. */
  data?: string
}

/** Progress of a consultation, as reported to the server. */
export const ConsultationStep = { formClosed: 1, formSent: 2, questionsAbandoned: 3, questionsAnswered: 4 } as const
export type ConsultationStep = (typeof ConsultationStep)[keyof typeof ConsultationStep]

/** Consultation form that the user fills in before the questionnaire. */
export type ConsultationForm = {
  /** Id of the patient. */
  peopleId?: Id
  orderId: Id
  /** JSON text of the selected diseases. */
  diagnosis: string
  /** 1: the patient has seen a doctor about the disease before. */
  isVisit: Flag
  /** Photos that prove the earlier visit: image URLs. */
  voucherImage: string[]
  state: typeof ConsultationStep.formClosed | typeof ConsultationStep.formSent
}

/** Message types of the messaging service. */
export const MessageKind = {
  text: 'TIMTextElem',
  picture: 'TIMImageElem',
  voice: 'TIMSoundElem',
} as const

/**
 * Question or answer in the questionnaire that precedes the chat with the doctor. Formatted as a chat message, because
 * the chat starts with the questionnaire.
 */
export interface TranscriptLine {
  /** "1": answer by the user, "0": question in the doctor's name. */
  isMember: '0' | '1'
  msg: string
  type: typeof MessageKind.text
  /** `out`: answer by the user, `in`: question in the doctor's name. */
  flow: 'in' | 'out'
  /** True, except in the automatic messages before the first question, where it is missing. */
  nextShow?: boolean
}

/** Answers to the questionnaire, with the data that the doctor needs. */
export interface QuestionnaireReport {
  /** Id of the patient. */
  peopleId: Id
  allergy: string
  orderId: Id
  doctorId: Id
  chats: TranscriptLine[]
  diagnosis: DiseaseChip[]
  txtdrugs: OrderDrug[]
  state: typeof ConsultationStep.questionsAbandoned | typeof ConsultationStep.questionsAnswered
}

/** Credentials for the chat with the doctor. */
export interface ChatAccess {
  /** Id of the consultation. The spelling is the server's. */
  comunicationid: string
  sdkAppID: string
  /** This signature is a secret: never store it on the device. */
  userSig: string
  /** JSON text of an object with the buyer's user id (`uuid`) in the messaging service. */
  healthInfo: string
}

/** State of the prescription that the doctor has written. */
export interface PrescriptionCheck {
  /** 1: approved, 3: rejected. With any other value, the review is still in progress. */
  checkType?: number
  orderId?: Id
}
