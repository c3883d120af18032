/** Payments that have begun and whose result this device hasn't heard yet. It remembers them through a reload. */
import { getStorage, setStorage, type Stored } from '@/kit/storage'
import type { Id } from '@/types/account'

/** Money that hasn't come by then doesn't come any more. */
const KEPT_FOR = 10 * 60_000

function openPayments(): Stored['openPayments'] {
  const kept = Object.entries(getStorage('openPayments') || {})
  return Object.fromEntries(kept.filter(([, { since }]) => Date.now() - since < KEPT_FOR))
}

export const openPayment = (name: string): Id | undefined => openPayments()[name]?.id

export const keepPayment = (name: string, id: Id) =>
  setStorage('openPayments', { ...openPayments(), [name]: { id, since: Date.now() } })

export function closePayment(name: string, id: Id) {
  const { [name]: kept, ...others } = openPayments()
  if (kept?.id === id) setStorage('openPayments', others)
}
