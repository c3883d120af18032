/** Paying an order from a page, which then gives way to the payment page: that one tells how it went, and waits where nobody knows. */
import { openPage, redirectTab, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import { orders, usePayment, type Outcomes } from '@/utils/usePayment'

/** What a page knows of the order that it pays. */
interface Paid {
  /** What was to pay when the payment began. */
  owed?: string
  isRx: boolean
}

/** The buyer of prescription medicine (`isRx`) goes on to the consultation once the order is paid. */
const showResult = (result: Query, id: Id, isRx: boolean) =>
  redirectTab('product/pay/pay', { ...result, ...(isRx && { orderId: id, isRx: 1 }) })

const showPaid = (id: Id, isRx: boolean) => showResult({ isSuccess: true }, id, isRx)
/** With another try. */
export const showUnpaid = (id: Id, { owed, isRx }: Paid) => showResult({ money: owed, id }, id, isRx)
/** That page goes on asking. */
export const showUnsure = (id: Id, { owed, isRx }: Paid) => showResult({ money: owed, id, isUnsure: true }, id, isRx)

/** `refused`: the server doesn't take a payment for the order, and the user knows why. */
const outcomes = (about: (id: Id) => Paid, refused?: (id: Id) => void): Outcomes => ({
  paid: (id) => showPaid(id, about(id).isRx),
  unpaid: refused,
  unsure: (id) => showUnsure(id, about(id)),
})
export const useOrderPayment = (...known: Parameters<typeof outcomes>) => usePayment(orders, outcomes(...known))

/**
 * For the payment page itself. `opened` is an order whose result isn't known: the page in front asks for it. Who pays there
 * and comes back from the cashier is told at once that the page waits.
 */
export function usePaymentPage(about: Paid, opened?: Id) {
  // An order that takes no payment any more may have been cancelled on another phone: the list says so.
  const told = outcomes(
    () => about,
    () => redirectTab('mine/order/order'),
  )
  if (opened !== undefined)
    usePayment({ ...orders, check: (id, onResult) => orders.check(id, onResult, true) }, told, opened)
  return usePayment({ ...orders, check: async (_, onResult) => (onResult(undefined), true) }, told)
}

/** After a reload at the cashier the page that has paid is gone: the payment page takes its place. */
export function reopenCashier(url: string | undefined, orderId: string) {
  showUnsure(orderId, { isRx: false })
  openPage('pages/web-view/web-view', { url, orderId })
}
