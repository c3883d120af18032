import type { MessageKind } from '../../src/types/pharmacy'
import { Table } from '../table'

export interface ChatMessage {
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
  /** Timestamp in milliseconds. */
  startedAt: number
  /** Allergies according to the questionnaire; empty if there are none. */
  allergy: string
  messages: ChatMessage[]
}

/** Number of buyers ahead when a consultation starts. */
export const INITIAL_QUEUE = 3
export const SECONDS_PER_BUYER = 3

/** Chats between doctors and buyers, each about one order. */
export class Consultations extends Table<Consultation> {
  constructor() {
    super('该问诊不存在')
  }

  latestOfOrder = (orderId: number) =>
    this.all()
      .filter((it) => it.orderId === orderId)
      .at(-1)
  latestOfUser = (userId: number) =>
    this.all()
      .filter((it) => it.userId === userId)
      .at(-1)
  bySignature = (signature: string) => this.all().find((it) => it.signature === signature)

  addMessage(id: number, sender: 'doctor' | 'buyer', content: Pick<ChatMessage, 'type' | 'payload'>): ChatMessage {
    const consultation = this.get(id)
    const messageId = id * 1000 + consultation.messages.length + 1
    const message = { id: messageId, byDoctor: sender === 'doctor', ...content }
    this.put(id, { ...consultation, messages: [...consultation.messages, message] })
    return message
  }
}

/**
 * Number of buyers whom the doctor sees first. The minimum is 1, at which the app shows that the doctor is writing the
 * prescription.
 */
export const buyersAhead = ({ startedAt }: Consultation) =>
  Math.max(1, INITIAL_QUEUE - Math.floor((Date.now() - startedAt) / (SECONDS_PER_BUYER * 1000)))
