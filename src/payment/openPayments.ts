/**
 * A payment is open from the moment in which money can be on its way, as the server settles it by itself or the user has seen
 * where to pay, until its result is known. The device remembers it through a reload, and on every page.
 */
import { getStorage, setStorage, type Stored } from '@/kit/storage'
import type { Id } from '@/types/account'

/** What is paid. In the companion mini program a payment is another one, also where both share a device. */
export type PaidKind = 'order' | 'recharge' | 'membership' | 'programOrder' | 'programMember'

/** Money that hasn't come by then doesn't come any more. */
const KEPT_FOR = 10 * 60_000

const nameOf = (kind: PaidKind, id: Id | '' = '') => `${kind} ${id}`

function kept(): Stored['openPayments'] {
  const stored = Object.entries(getStorage('openPayments') || {})
  return Object.fromEntries(stored.filter(([, { since }]) => Date.now() - since < KEPT_FOR))
}

/** What has an open payment: this one, or without an id all of its kind, the latest last. */
export const openPayments = (kind: PaidKind, id?: Id): Id[] =>
  Object.entries(kept())
    .filter(([name]) => (id === undefined ? name.startsWith(nameOf(kind)) : name === nameOf(kind, id)))
    .map(([, it]) => it.id)
export const openPayment = (kind: PaidKind, id?: Id): Id | undefined => openPayments(kind, id).at(-1)

/** For a page that asks for all of a kind in turn: the one that follows `after`, or the first. */
export function nextOpen(kind: PaidKind, after?: Id): Id | undefined {
  const all = openPayments(kind)
  return all[all.findIndex((id) => id === after) + 1] ?? all[0]
}

export const keepPayment = (kind: PaidKind, id: Id) =>
  setStorage('openPayments', { ...kept(), [nameOf(kind, id)]: { id, since: Date.now() } })

export function closePayment(kind: PaidKind, id: Id) {
  const { [nameOf(kind, id)]: closed, ...others } = kept()
  if (closed) setStorage('openPayments', others)
}
