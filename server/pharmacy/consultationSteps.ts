import { OrderState } from '../../src/types/order'
import { MessageKind } from '../../src/types/pharmacy'
import { prescribe } from '../orders/orderSteps'
import type { Row } from '../table'
import type { World } from '../world'
import { type Consultation, EACH, QUEUE, type Said } from './consultations'
import { doctorLines, REFRESH } from './doctor'

const END = '__end__'
/** Seconds from the doctor's last message to the decision about the prescription. */
const DECISION = 6

const text = (words: string): Pick<Said, 'type' | 'payload'> => ({ type: MessageKind.text, payload: { text: words } })

/**
 * Starts a consultation with a simulated doctor, who sends some messages and then approves or refuses the prescription.
 */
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

/** Adds a message from the buyer. The doctor replies only to the first one. */
export function hear({ agenda, consultations }: World, id: number, words: string): Said {
  const asked = consultations.get(id).said.filter(({ byDoctor, payload }) => !byDoctor && !isRefresh(payload))
  const said = consultations.say(id, false, text(words))
  if (!asked.length && words !== REFRESH)
    agenda.later(2, () => void consultations.say(id, true, text('饭后服用，一天两次，一次一粒。')))
  return said
}
