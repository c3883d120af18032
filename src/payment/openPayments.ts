/**
 * Open payments: money may be on its way, but the result isn't known yet. A payment becomes open when the user can pay,
 * or when the server has accepted it without their help, e.g. from the wallet. Open payments are stored on the device,
 * so that on every page, and after a reload, the user is warned before paying twice. Each has the id of the order,
 * recharge or membership that it is for.
 */
import { getStorage, setStorage, type StoredData } from '@/kit/storage'
import type { Id } from '@/types/account'

/**
 * What is paid for. Payments in the companion mini program (`program…`) have kinds of their own, because it may share
 * the storage of the app.
 */
export type PaymentKind = 'order' | 'recharge' | 'membership' | 'programOrder' | 'programMember'

/** After this time, the money is no longer expected to arrive, and the payment no longer counts as open. */
const OPEN_PERIOD_MS = 10 * 60_000

const paymentKey = (kind: PaymentKind, id: Id) => `${kind} ${id}`

function loadOpenPayments(): StoredData['openPayments'] {
  const storedPayments = Object.entries(getStorage('openPayments') || {})
  return Object.fromEntries(storedPayments.filter(([, { since }]) => Date.now() - since < OPEN_PERIOD_MS))
}

/**
 * Returns the ids of the open payments of a kind, in the order in which they were first opened. With `id`, returns only
 * that id, if its payment is open.
 */
export const getOpenPaymentIds = (kind: PaymentKind, id?: Id): Id[] =>
  Object.entries(loadOpenPayments())
    .filter(([key]) => (id === undefined ? key.startsWith(`${kind} `) : key === paymentKey(kind, id)))
    .map(([, payment]) => payment.id)
/** Returns the last of these ids. With `id`, returns undefined if its payment isn't open. */
export const getLatestOpenPaymentId = (kind: PaymentKind, id?: Id): Id | undefined => getOpenPaymentIds(kind, id).at(-1)

/**
 * Returns the id of the open payment that follows `previousId`. After the last one, starts again with the first. For
 * pages that check all open payments of a kind in turn.
 */
export function getNextOpenPaymentId(kind: PaymentKind, previousId?: Id): Id | undefined {
  const openIds = getOpenPaymentIds(kind)
  return openIds[openIds.findIndex((id) => id === previousId) + 1] ?? openIds[0]
}

export const markPaymentOpen = (kind: PaymentKind, id: Id) =>
  setStorage('openPayments', { ...loadOpenPayments(), [paymentKey(kind, id)]: { id, since: Date.now() } })

export function markPaymentClosed(kind: PaymentKind, id: Id) {
  const { [paymentKey(kind, id)]: closedPayment, ...otherPayments } = loadOpenPayments()
  if (closedPayment) setStorage('openPayments', otherPayments)
}
