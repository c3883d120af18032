/** Paying an order from a page, which then gives way to the payment page: that one tells how it went, and waits where nobody knows. */
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { openPage, redirectTab, usePage, type Query } from '@/kit/pages'
import { closePayment, openPayment } from '@/payment/openPayments'
import type { Standing } from '@/payment/paymentChecks'
import { usePayment, type Payable } from '@/payment/usePayment'
import { orderResult, orderWay, quietly } from '@/payment/waysToPay'
import type { Id } from '@/types/account'
import { order_detail } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { isCalledOff, isClosed } from './orderPhases'

/** After so many "not yet" the order itself is looked at. */
const PATIENCE = 5
let asked = 0

/** An order may have been cancelled on another phone, or by the server: then no money comes any more. */
async function ask(id: Id, isQuiet?: boolean): Promise<Standing> {
  const standing = await orderResult.ask(id, isQuiet)
  if (standing !== 'open' || ++asked % PATIENCE > 0) return standing
  const order = await call('GET', order_detail, { id })
  if (!order.ok || !order.data) return standing
  const { state } = order.data
  if (!isCalledOff(state)) return standing
  msg(isClosed(state) ? '该订单已关闭' : '该订单已取消')
  closePayment('order', id)
  return 'unpaid'
}
export const orders: Payable = { kind: 'order', pay: orderWay, result: { ...orderResult, ask } }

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
export const useOrderPayment = (about: (id: Id) => Paid, refused?: (id: Id) => void) =>
  usePayment(orders, {
    paid: (id) => showPaid(id, about(id).isRx),
    unpaid: refused,
    unsure: (id) => showUnsure(id, about(id)),
  })

/** For the payment page itself, which says that it waits as long as the payment of its order is open. */
export function usePaymentPage(id: Id | undefined, isRx: boolean, isUnsure: boolean) {
  const { replace } = usePage()
  return usePayment(
    {
      ...orders,
      result: quietly(orders.result),
      left: () => (isUnsure ? id : id && openPayment('order', id)),
    },
    {
      paid: (paid) => showPaid(paid, isRx),
      /** The next try may get through. Where the order can't be paid any more, the list says what has become of it. */
      async unpaid(refused) {
        const order = await call('GET', order_detail, { id: refused })
        if (order.ok && order.data?.state !== OrderState.unpaid) replace('mine/order/order')
      },
      unsure: () => {},
    },
  )
}

/** After a reload at the cashier the page that has paid is gone: the payment page takes its place. */
export function reopenCashier(url: string | undefined, orderId: string) {
  showUnsure(orderId, { isRx: false })
  openPage('pages/web-view/web-view', { url, orderId })
}
