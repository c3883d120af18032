import { OrderState } from '../../src/types/order'
import { MessageKind } from '../../src/types/pharmacy'
import { recordPrescription } from '../orders/orderSteps'
import type { Row } from '../table'
import type { World } from '../world'
import { type Consultation, SECONDS_PER_BUYER, INITIAL_QUEUE, type ChatMessage } from './consultations'
import { doctorMessages, REFRESH_MESSAGE } from './doctor'

/** Message that tells the app that the consultation has ended. It is never displayed. */
const END_MESSAGE = '__end__'
const SECONDS_PER_MESSAGE = 2
/** Seconds from the doctor's last message to the decision about the prescription. */
const DECISION_SECONDS = 6

const toTextMessage = (text: string): Pick<ChatMessage, 'type' | 'payload'> => ({
  type: MessageKind.text,
  payload: { text },
})

/**
 * Starts a consultation with a simulated doctor, who sends some messages and then issues or refuses the prescription.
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
  for (const message of doctorMessages) {
    seconds += SECONDS_PER_MESSAGE
    scheduler.later(seconds, () => void consultations.addMessage(consultation.id, 'doctor', message))
  }
  seconds += DECISION_SECONDS
  scheduler.later(seconds, () => decideOnPrescription(world, consultation))
  const endMessage = toTextMessage(END_MESSAGE)
  scheduler.later(
    seconds + SECONDS_PER_MESSAGE,
    () => void consultations.addMessage(consultation.id, 'doctor', endMessage),
  )
  return consultation
}

function decideOnPrescription(world: World, { orderId, allergy }: Consultation) {
  if (world.orders.get(orderId).state !== OrderState.inConsultation) return
  if (!allergy) return recordPrescription(world, orderId)
  const prescriptionFailureReason = `用药人对${allergy}过敏，不宜使用该药品`
  world.orders.change(orderId, { blockingState: OrderState.prescriptionFailed, prescriptionFailureReason })
}

const isRefresh = (payload: ChatMessage['payload']) => 'text' in payload && payload.text === REFRESH_MESSAGE

/** Adds a message from the buyer. The doctor replies only to the first one that isn't `REFRESH_MESSAGE`. */
export function addBuyerMessage({ scheduler, consultations }: World, id: number, text: string): ChatMessage {
  const earlierMessages = consultations
    .get(id)
    .messages.filter(({ byDoctor, payload }) => !byDoctor && !isRefresh(payload))
  const message = consultations.addMessage(id, 'buyer', toTextMessage(text))
  if (earlierMessages.length === 0 && text !== REFRESH_MESSAGE) {
    const reply = toTextMessage('饭后服用，一天两次，一次一粒。')
    scheduler.later(SECONDS_PER_MESSAGE, () => void consultations.addMessage(id, 'doctor', reply))
  }
  return message
}
