import { MessageKind } from '../../src/types/pharmacy'
import { OrderState } from '../../src/types/order'
import { prescribe } from '../orders/orderSteps'
import { type Row, Table } from '../table'
import type { World } from '../world'
import { doctorLines, REFRESH } from './samples/doctor'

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

const END = '__end__'
const QUEUE = 3
/** Seconds for each buyer who waits in front. */
const EACH = 3
/** Seconds from the doctor's last words to the outcome. */
const DECISION = 6

const text = (words: string): Pick<Said, 'type' | 'payload'> => ({ type: MessageKind.text, payload: { text: words } })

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

/** So many buyers are served first. */
export const queueOf = ({ since }: Consultation) =>
  Math.max(1, QUEUE - Math.floor((Date.now() - since) / (EACH * 1000)))

/** The doctor whom the stand-in server plays: writes, looks at what the buyer has said, and decides. */
export function begin(world: World, fields: Omit<Consultation, 'since' | 'said' | 'signature'>): Row<Consultation> {
  const { agenda, consultations, orders } = world
  const started = consultations.add({ ...fields, signature: crypto.randomUUID(), since: Date.now(), said: [] })
  orders.change(fields.orderId, { halt: OrderState.inConsultation, reasons: undefined })
  let seconds = QUEUE * EACH
  for (const words of doctorLines) agenda.later((seconds += 2), () => void consultations.say(started.id, true, words))
  agenda.later((seconds += DECISION), () => decide(world, started))
  agenda.later(seconds + 2, () => void consultations.say(started.id, true, text(END)))
  return started
}

function decide(world: World, { orderId, allergy }: Consultation) {
  if (world.orders.get(orderId).state !== OrderState.inConsultation) return
  if (!allergy) return prescribe(world, orderId)
  const reasons = `用药人对${allergy}过敏，不宜使用该药品`
  world.orders.change(orderId, { halt: OrderState.prescriptionFailed, reasons })
}

const isRefresh = (payload: Said['payload']) => 'text' in payload && payload.text === REFRESH

/** What the buyer writes; the doctor answers the first question. */
export function hear({ agenda, consultations }: World, id: number, words: string): Said {
  const asked = consultations.get(id).said.filter(({ byDoctor, payload }) => !byDoctor && !isRefresh(payload))
  const said = consultations.say(id, false, text(words))
  if (!asked.length && words !== REFRESH)
    agenda.later(2, () => void consultations.say(id, true, text('饭后服用，一天两次，一次一粒。')))
  return said
}
