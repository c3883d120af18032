/**
 * Open payments: money may be on its way, but the result isn't known yet. A payment becomes open when the user can pay,
 * or when the server has accepted it without their help, e.g. from the wallet. Stored on the device, so that on every
 * page, and after a reload, the user is warned before paying twice.
 */
import { getStorage, setStorage, type StoredData } from '@/kit/storage'
import type { Id } from '@/types/account'

/**
 * What is paid for. Payments in the companion mini program (`program…`) have kinds of their own, because it may share
 * the storage of the app.
 */
export type PaymentKind = 'order' | 'recharge' | 'membership' | 'programOrder' | 'programMember'

/** Time in milliseconds after which the money of an open payment is no longer expected to arrive. */
const OPEN_PERIOD_MS = 10 * 60_000

const storageKey = (kind: PaymentKind, id: Id | '' = '') => `${kind} ${id}`

function loadOpenPayments(): StoredData['openPayments'] {
  const stored = Object.entries(getStorage('openPayments') || {})
  return Object.fromEntries(stored.filter(([, { since }]) => Date.now() - since < OPEN_PERIOD_MS))
}

/** Returns the ids of the open payments of a kind, the latest last. With `id`, returns only that one, if it is open. */
export const getOpenPaymentIds = (kind: PaymentKind, id?: Id): Id[] =>
  Object.entries(loadOpenPayments())
    .filter(([name]) => (id === undefined ? name.startsWith(storageKey(kind)) : name === storageKey(kind, id)))
    .map(([, it]) => it.id)
export const getLatestOpenPaymentId = (kind: PaymentKind, id?: Id): Id | undefined => getOpenPaymentIds(kind, id).at(-1)

/**
 * Returns the id of the open payment that follows `after`, or of the first one. For pages that check all open payments
 * of a kind in turn.
 */
export function getNextOpenPaymentId(kind: PaymentKind, after?: Id): Id | undefined {
  const openIds = getOpenPaymentIds(kind)
  return openIds[openIds.findIndex((id) => id === after) + 1] ?? openIds[0]
}

export const markPaymentOpen = (kind: PaymentKind, id: Id) =>
  setStorage('openPayments', { ...loadOpenPayments(), [storageKey(kind, id)]: { id, since: Date.now() } })

export function markPaymentClosed(kind: PaymentKind, id: Id) {
  const { [storageKey(kind, id)]: closed, ...others } = loadOpenPayments()
  if (closed) setStorage('openPayments', others)
}
