/** Paying an order from a page, which then gives way to the page that tells how it went. */
import { redirectTab, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import { orders, usePayment } from '@/utils/usePayment'

/** The buyer of prescription medicine (`isRx`) goes on to the consultation once the order is paid. */
const showResult = (result: Query, id: Id, isRx: boolean) =>
  redirectTab('product/pay/pay', { ...result, ...(isRx && { orderId: id, isRx: 1 }) })

export const showPaid = (id: Id, isRx: boolean) => showResult({ isSuccess: true }, id, isRx)
/** With what is left to pay. That page goes on asking. */
export const showUnsure = (id: Id, money: string | undefined, isRx: boolean) =>
  showResult({ money, id, isUnsure: true }, id, isRx)

/** What a page knows of the order that it pays. */
interface Paid {
  /** What was to pay when the payment began. */
  owed?: string
  isRx: boolean
}
/** `opened`: an order whose result isn't known yet. */
export const useOrderPayment = (about: (id: Id) => Paid, opened?: Id) =>
  usePayment(
    orders,
    {
      paid: (id) => showPaid(id, about(id).isRx),
      /** With another try. */
      unpaid: (id) => showResult({ money: about(id).owed, id }, id, about(id).isRx),
      unsure: (id) => showUnsure(id, about(id).owed, about(id).isRx),
    },
    opened,
  )
