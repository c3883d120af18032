/** Prescription medicine: patients, the consultation form, and the chat with the doctor. */
import type { Flag, Id } from './account'

export interface Patient {
  id: Id
  name: string
  tel?: string
  /** 18 characters. */
  idCard?: string
  /** 1: male, 0: female. `UserProfile` uses different codes. */
  sex?: Flag | `${Flag}`
  age?: number
  /** "1990-03-07" */
  birthday?: string
  /** Relationship to the account owner. */
  label?: string
  isDefault?: Flag
}
export type PatientDraft = Omit<Patient, 'id'> & { id?: Id }

/** Disease that the user can select. */
export interface DiseaseOption {
  name: string
  /** Missing if the user has typed the disease, or if it is from the label of a drug. */
  id?: Id | ''
  /** Whether the disease is selected. */
  active?: boolean
}

export interface OrderDrug {
  drugName?: string
  number?: number
  unit?: string
  spec?: string
  imgUrl?: string
  /** Diseases, comma-separated. */
  label?: string
}

export interface OnlineDoctor {
  id?: Id
  /** The doctor's user id in the messaging service. */
  uuid?: string
  name?: string
  img?: string
  depart?: string
  title?: string
  goodAt?: string
}

/** Response of the hospital, which the server forwards as a part of its own. */
export interface HospitalPart {
  code: number
  /** JSON text. */
  data?: string
}

/** Progress of a consultation, as reported to the server. */
export const ConsultationStep = { formClosed: 1, formSent: 2, questionsAbandoned: 3, questionsAnswered: 4 } as const
export type ConsultationStep = (typeof ConsultationStep)[keyof typeof ConsultationStep]

export type ConsultationForm = {
  peopleId?: Id
  orderId: Id
  /** JSON text of the selected diseases. */
  diagnosis: string
  isVisit: Flag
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
 * Question or answer from the questionnaire before the chat. It has the format of a chat message, because it becomes
 * the beginning of the chat.
 */
export interface TranscriptLine {
  isMember: '0' | '1'
  msg: string
  type: typeof MessageKind.text
  flow: 'in' | 'out'
  /** Missing in the buyer's automatic messages before the first question. */
  nextShow?: boolean
}

export interface QuestionnaireReport {
  peopleId: Id
  allergy: string
  orderId: Id
  doctorId: Id
  chats: TranscriptLine[]
  diagnosis: DiseaseOption[]
  txtdrugs: OrderDrug[]
  state: typeof ConsultationStep.questionsAbandoned | typeof ConsultationStep.questionsAnswered
}

/** Credentials for the chat. */
export interface ChatAccess {
  comunicationid: string
  sdkAppID: string
  /** This signature is a secret: never store it on the device. */
  userSig: string
  /** JSON text of an object with the buyer's user id (`uuid`) in the messaging service. */
  healthInfo: string
}

export interface PrescriptionCheck {
  /** 1: approved, 3: rejected. With any other value, the review is still in progress. */
  checkType?: number
  orderId?: Id
}
