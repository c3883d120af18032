/** Prescription medicine: who takes it, what the doctor is told, and the chat in which it is prescribed. */
import type { Flag, Id } from './account'

export interface DrugUser {
  id: Id
  name: string
  tel?: string
  /** With 18 characters. */
  idCard?: string
  /** 1 male, 0 female. */
  sex?: Flag | `${Flag}`
  age?: number
  /** "1990-03-07" */
  birthday?: string
  /** What they are to the owner of the account. */
  label?: string
  isDefault?: Flag
}
export type DrugUserDraft = Omit<DrugUser, 'id'> & { id?: Id }

/** A disease to choose. One that the user has typed, or that a drug names, has no id. */
export interface DiseaseChip {
  name: string
  id?: Id | ''
  active?: boolean
}

/** A drug of an order. */
export interface OrderDrug {
  drugName?: string
  number?: number
  unit?: string
  spec?: string
  imgUrl?: string
  /** Diseases, joined by ",". */
  label?: string
}

export interface OnlineDoctor {
  id?: Id
  /** The doctor's name at the messaging service. */
  uuid?: string
  name?: string
  img?: string
  depart?: string
  title?: string
  goodAt?: string
}

/** One of the two parts of an answer that come from the hospital: its data is JSON text. */
export interface HospitalPart {
  code: number
  data?: string
}

/** How far a consultation has come, as the server is told. */
export const ConsultationStep = { formClosed: 1, formSent: 2, questionsLeft: 3, questionsAnswered: 4 } as const
export type ConsultationStep = (typeof ConsultationStep)[keyof typeof ConsultationStep]

export type ConsultationForm = {
  peopleId?: Id
  orderId: Id
  /** The JSON text of the chosen diseases. */
  diagnosis: string
  isVisit: Flag
  voucherImage: string[]
  state: typeof ConsultationStep.formClosed | typeof ConsultationStep.formSent
}

/** The kinds of messages at the messaging service. */
export const MessageKind = {
  text: 'TIMTextElem',
  picture: 'TIMImageElem',
  voice: 'TIMSoundElem',
} as const

/** A line of the questions before the chat, in the shape of a message, so that the chat can begin with it. */
export interface TranscriptLine {
  isMember: '0' | '1'
  msg: string
  type: typeof MessageKind.text
  flow: 'in' | 'out'
  /** Not on what is said in the buyer's name before the first question. */
  nextShow?: boolean
}

export interface QuestionnaireReport {
  peopleId: Id
  allergy: string
  orderId: Id
  doctorId: Id
  chats: TranscriptLine[]
  diagnosis: DiseaseChip[]
  txtdrugs: OrderDrug[]
  state: typeof ConsultationStep.questionsLeft | typeof ConsultationStep.questionsAnswered
}

/** Opens the chat. The signature is a secret: it stays in memory. */
export interface ChatAccess {
  comunicationid: string
  sdkAppID: string
  userSig: string
  /** JSON text of the buyer's name (`uuid`) at the messaging service. */
  healthInfo: string
}

/** 1: the prescription stands, 3: it was refused; anything else: it is being looked at. */
export interface PrescriptionCheck {
  checkType?: number
  orderId?: Id
}
