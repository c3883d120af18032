/** Paying an order from a page, which then gives way to the payment page: that one waits for the result and tells it. */
import { openPage, redirectTab, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import { orders, usePayment, type Payable } from '@/utils/usePayment'

/** What a page knows of the order that it pays. */
interface Paid {
  /** What was to pay when the payment began. */
  owed?: string
  isRx: boolean
}

/** The buyer of prescription medicine (`isRx`) goes on to the consultation once the order is paid. */
const showResult = (result: Query, id: Id, isRx: boolean) =>
  redirectTab('product/pay/pay', { ...result, ...(isRx && { orderId: id, isRx: 1 }) })

export const showPaid = (id: Id, isRx: boolean) => showResult({ isSuccess: true }, id, isRx)
/** With another try. */
export const showUnpaid = (id: Id, { owed, isRx }: Paid) => showResult({ money: owed, id }, id, isRx)
/** That page goes on asking. */
export const showUnsure = (id: Id, { owed, isRx }: Paid) => showResult({ money: owed, id, isUnsure: true }, id, isRx)

/** Who comes back from the cashier is sent on to the payment page at once, instead of being thrown there by a late answer. */
const paidElsewhere: Payable = {
  pay: orders.pay,
  async check(_, onResult) {
    onResult(undefined)
    return true
  },
}

/** `refused`: the server doesn't take a payment for the order, and the user knows why. */
export const useOrderPayment = (about: (id: Id) => Paid, refused?: (id: Id) => void) =>
  usePayment(paidElsewhere, {
    paid: (id) => showPaid(id, about(id).isRx),
    unpaid: refused,
    unsure: (id) => showUnsure(id, about(id)),
  })

/** Asks for the result of an order's payment, as long as the page is in front. */
export const useOrderResult = (id: Id, isRx: boolean) =>
  usePayment(
    { ...orders, check: (it, onResult) => orders.check(it, onResult, true) },
    { paid: () => showPaid(id, isRx) },
    id,
  )

/** After a reload at the cashier the page that has paid is gone: the payment page takes its place. */
export function reopenCashier(url: string | undefined, orderId: string) {
  showUnsure(orderId, { isRx: false })
  openPage('pages/web-view/web-view', { url, orderId })
}
