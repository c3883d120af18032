/** Paying an order from a page, which then gives way to the page that tells how it went. */
import { redirectTab, type Query } from '@/kit/pages'
import type { Id } from '@/types/account'
import { orders, usePayment } from '@/utils/usePayment'

/** `prescription`: an order with prescription medicine, whose buyer goes on to the consultation once it is paid. */
const showResult = (result: Query, prescription?: Id) =>
  redirectTab('product/pay/pay', { ...result, ...(prescription !== undefined && { orderId: prescription, isRx: 1 }) })

export const showPaid = (prescription?: Id) => showResult({ isSuccess: true }, prescription)
/** With what is left to pay, and another try. */
export const showUnpaid = (id: Id, money?: string, prescription?: Id) => showResult({ money, id }, prescription)
/** That page goes on asking. */
export const showUnsure = (id: Id, money?: string, prescription?: Id) =>
  showResult({ money, id, isUnsure: true }, prescription)

interface Options {
  /** An order whose result isn't known yet. */
  opened?: Id
  prescription?: Id
}
/** `owed` is what was to pay when the payment began. */
export const useOrderPayment = (owed: (id: Id) => string | undefined, { opened, prescription }: Options = {}) =>
  usePayment(
    orders,
    {
      paid: () => showPaid(prescription),
      unpaid: (id) => showUnpaid(id, owed(id), prescription),
      unsure: (id) => showUnsure(id, owed(id), prescription),
    },
    opened,
  )
