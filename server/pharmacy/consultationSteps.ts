import { OrderState } from '../../src/types/order'
import { MessageKind } from '../../src/types/pharmacy'
import { recordPrescription } from '../orders/orderSteps'
import type { Row } from '../table'
import type { World } from '../world'
import { type Consultation, SECONDS_PER_BUYER, INITIAL_QUEUE, type ChatMessage } from './consultations'
import { doctorMessages, REFRESH_MESSAGE } from './doctor'

const END_MESSAGE = '__end__'
/** Seconds from the doctor's last message to the decision about the prescription. */
const DECISION_SECONDS = 6

const textMessage = (words: string): Pick<ChatMessage, 'type' | 'payload'> => ({
  type: MessageKind.text,
  payload: { text: words },
})

/**
 * Starts a consultation with a simulated doctor, who sends some messages and then approves or refuses the prescription.
 */
export function startConsultation(
  world: World,
  fields: Omit<Consultation, 'startedAt' | 'messages' | 'signature'>,
): Row<Consultation> {
  const { scheduler, consultations, orders } = world
  const consultation = consultations.add({
    ...fields,
    signature: crypto.randomUUID(),
    startedAt: Date.now(),
    messages: [],
  })
  orders.change(fields.orderId, { blockingState: OrderState.inConsultation, prescriptionFailureReason: undefined })
  let seconds = INITIAL_QUEUE * SECONDS_PER_BUYER
  for (const words of doctorMessages)
    scheduler.later((seconds += 2), () => void consultations.addMessage(consultation.id, true, words))
  scheduler.later((seconds += DECISION_SECONDS), () => decideOnPrescription(world, consultation))
  scheduler.later(seconds + 2, () => void consultations.addMessage(consultation.id, true, textMessage(END_MESSAGE)))
  return consultation
}

function decideOnPrescription(world: World, { orderId, allergy }: Consultation) {
  if (world.orders.get(orderId).state !== OrderState.inConsultation) return
  if (!allergy) return recordPrescription(world, orderId)
  const prescriptionFailureReason = `用药人对${allergy}过敏，不宜使用该药品`
  world.orders.change(orderId, { blockingState: OrderState.prescriptionFailed, prescriptionFailureReason })
}

const isRefresh = (payload: ChatMessage['payload']) => 'text' in payload && payload.text === REFRESH_MESSAGE

/** Adds a message from the buyer. The doctor replies only to the first one. */
export function addBuyerMessage({ scheduler, consultations }: World, id: number, words: string): ChatMessage {
  const earlierMessages = consultations
    .get(id)
    .messages.filter(({ byDoctor, payload }) => !byDoctor && !isRefresh(payload))
  const message = consultations.addMessage(id, false, textMessage(words))
  if (!earlierMessages.length && words !== REFRESH_MESSAGE)
    scheduler.later(2, () => void consultations.addMessage(id, true, textMessage('饭后服用，一天两次，一次一粒。')))
  return message
}
