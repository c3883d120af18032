/**
 * Open payments: money may be on its way, but the result isn't known yet. A payment is open as soon as the server
 * settles it by itself or the user has seen where to pay. Stored on the device, so that after a reload, and on every
 * page, the user is warned before paying twice.
 */
import { getStorage, setStorage, type StoredData } from '@/kit/storage'
import type { Id } from '@/types/account'

/**
 * What is paid. Payments in the companion mini program have their own kinds, because both may share the storage of a
 * device.
 */
export type PaymentKind = 'order' | 'recharge' | 'membership' | 'programOrder' | 'programMember'

/** Time in milliseconds after which the money of an open payment is no longer expected to arrive. */
const OPEN_PERIOD = 10 * 60_000

const storageKey = (kind: PaymentKind, id: Id | '' = '') => `${kind} ${id}`

function loadUnexpired(): StoredData['openPayments'] {
  const stored = Object.entries(getStorage('openPayments') || {})
  return Object.fromEntries(stored.filter(([, { since }]) => Date.now() - since < OPEN_PERIOD))
}

/** Returns the ids of the open payments of a kind, the latest last; with `id`, only that one. */
export const openPaymentIds = (kind: PaymentKind, id?: Id): Id[] =>
  Object.entries(loadUnexpired())
    .filter(([name]) => (id === undefined ? name.startsWith(storageKey(kind)) : name === storageKey(kind, id)))
    .map(([, it]) => it.id)
export const latestOpenPaymentId = (kind: PaymentKind, id?: Id): Id | undefined => openPaymentIds(kind, id).at(-1)

/**
 * Returns the open payment that follows `after`, or the first one. For pages that check all open payments of a kind in
 * turn.
 */
export function nextOpenPaymentId(kind: PaymentKind, after?: Id): Id | undefined {
  const all = openPaymentIds(kind)
  return all[all.findIndex((id) => id === after) + 1] ?? all[0]
}

export const markPaymentOpen = (kind: PaymentKind, id: Id) =>
  setStorage('openPayments', { ...loadUnexpired(), [storageKey(kind, id)]: { id, since: Date.now() } })

export function closePayment(kind: PaymentKind, id: Id) {
  const { [storageKey(kind, id)]: closed, ...others } = loadUnexpired()
  if (closed) setStorage('openPayments', others)
}
