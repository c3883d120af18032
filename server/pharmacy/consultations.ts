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
  /** Whoever has it speaks and reads as the buyer. */
  signature: string
  since: number
  /** To what the buyer is allergic. */
  allergy: string
  said: Said[]
}

/** How many wait in front of each buyer. */
export const QUEUE = 3
/** Seconds for each buyer who waits in front. */
export const EACH = 3

/** What doctors and buyers say to each other about an order. */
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

/** How many buyers are served first. */
export const queueOf = ({ since }: Consultation) =>
  Math.max(1, QUEUE - Math.floor((Date.now() - since) / (EACH * 1000)))
