import type { MessageKind } from '../../src/types/pharmacy'
import { Table } from '../table'

export interface Said {
  id: number
  byDoctor: boolean
  type: (typeof MessageKind)[keyof typeof MessageKind]
  payload: { text: string } | { url: string } | { imageInfoArray: { url: string }[] }
}

export interface Consultation {
  orderId: number
  userId: number
  /** Access token for the chat: whoever presents it reads and writes as the buyer. */
  signature: string
  since: number
  /** Allergies according to the questionnaire; empty if there are none. */
  allergy: string
  said: Said[]
}

/** Number of buyers ahead when a consultation starts. */
export const QUEUE = 3
/** Waiting time for each buyer ahead, in seconds. */
export const EACH = 3

/** Chats between doctors and buyers, each about one order. */
export class Consultations extends Table<Consultation> {
  constructor() {
    super('该问诊不存在')
  }

  latestOf = (order: number) =>
    this.all()
      .filter(({ orderId }) => orderId === order)
      .at(-1)
  latestBy = (user: number) =>
    this.all()
      .filter(({ userId }) => userId === user)
      .at(-1)
  bySignature = (signature: string) => this.all().find((it) => it.signature === signature)

  say(id: number, byDoctor: boolean, words: Pick<Said, 'type' | 'payload'>): Said {
    const consultation = this.get(id)
    const said = { id: id * 1000 + consultation.said.length + 1, byDoctor, ...words }
    this.put(id, { ...consultation, said: [...consultation.said, said] })
    return said
  }
}

/** Number of buyers ahead. The minimum is 1, at which the app shows that the doctor is writing the prescription. */
export const queueOf = ({ since }: Consultation) =>
  Math.max(1, QUEUE - Math.floor((Date.now() - since) / (EACH * 1000)))
