/**
 * Payment of an order. The payment page then replaces the current page, and shows the result or, while that is unknown,
 * keeps polling for it. If the order certainly hasn't been paid, the current page decides what happens (`onNotPaid`).
 */
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { openPage, redirectTab, usePage, type Query } from '@/kit/pages'
import { markPaymentClosed, getLatestOpenPaymentId } from '@/payment/openPayments'
import type { PaymentState } from '@/payment/paymentChecks'
import { usePayment, type Payable } from '@/payment/usePayment'
import { orderChecker, orderPaymentMethod, withoutIndicator } from '@/payment/paymentMethods'
import type { Id } from '@/types/account'
import { order_detail } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { isCancelledOrClosed, isClosed } from './orderPhases'

/** After this number of payment checks without a result, the state of the order is checked too. */
const PAYMENT_CHECKS_PER_ORDER_CHECK = 5
let paymentCheckCount = 0

/**
 * Checks a payment and returns its state. Also detects orders that were cancelled on another device or by the server,
 * for which no payment arrives any more.
 */
async function poll(id: Id, isQuiet?: boolean): Promise<PaymentState> {
  const paymentState = await orderChecker.poll(id, isQuiet)
  if (paymentState !== 'open' || ++paymentCheckCount % PAYMENT_CHECKS_PER_ORDER_CHECK > 0) return paymentState
  const order = await call('GET', order_detail, { id })
  if (!order.ok || !order.data) return paymentState
  const { state } = order.data
  if (!isCancelledOrClosed(state)) return paymentState
  msg(isClosed(state) ? '该订单已关闭' : '该订单已取消')
  markPaymentClosed('order', id)
  return 'unpaid'
}
export const payableOrders: Payable = {
  kind: 'order',
  startPayment: orderPaymentMethod,
  checker: { ...orderChecker, poll },
}

/** Order data that the payment page needs. */
interface PaymentContext {
  /** Amount due when the payment started. */
  amountDue?: string
  /** Whether the order contains prescription medicine. */
  isRx: boolean
}

/** After paying for prescription medicine, the buyer continues from the payment page to the consultation. */
const showResult = (query: Query, id: Id, isRx: boolean) =>
  redirectTab('product/pay/pay', { ...query, ...(isRx && { orderId: id, isRx: 1 }) })

const showPaidResult = (id: Id, isRx: boolean) => showResult({ isSuccess: true }, id, isRx)
/** Opens the payment page, which offers another attempt. */
export const showUnpaidResult = (id: Id, { amountDue, isRx }: PaymentContext) =>
  showResult({ money: amountDue, id }, id, isRx)
/** Opens the payment page, which keeps polling for the result. */
export const showUnknownResult = (id: Id, { amountDue, isRx }: PaymentContext) =>
  showResult({ money: amountDue, id, isUnsure: true }, id, isRx)

/**
 * `onNotPaid` is called if the order certainly hasn't been paid: the server has refused the payment, or the order has
 * been cancelled or closed. The user has already seen the reason.
 */
export const useOrderPayment = (contextOf: (id: Id) => PaymentContext, onNotPaid?: (id: Id) => void) =>
  usePayment(payableOrders, {
    onPaid: (id) => showPaidResult(id, contextOf(id).isRx),
    onUnpaid: onNotPaid,
    onUnknown: (id) => showUnknownResult(id, contextOf(id)),
  })

/** Payment on the payment page itself, which waits while an earlier payment of its order is open. */
export function usePaymentPage(id: Id | undefined, isRx: boolean, isResultUnknown: boolean) {
  const { replace } = usePage()
  return usePayment(
    {
      ...payableOrders,
      checker: withoutIndicator(payableOrders.checker),
      findOpenPaymentId: () => (isResultUnknown ? id : id && getLatestOpenPaymentId('order', id)),
    },
    {
      onPaid: (paidId) => showPaidResult(paidId, isRx),
      /**
       * Stays on the page for another attempt. If the order can't be paid any more, opens the order list, which shows
       * its state.
       */
      async onUnpaid(unpaidId) {
        const order = await call('GET', order_detail, { id: unpaidId })
        if (order.ok && order.data?.state !== OrderState.unpaid) replace('mine/order/order')
      },
      // The page itself shows that the result isn't known yet.
      onUnknown: () => {},
    },
  )
}

/**
 * Reopens the cashier after the browser has reloaded it. The page that started the payment is gone, so back navigation
 * leads to the payment page.
 */
export function reopenCashier(url: string | undefined, orderId: string) {
  // The reloaded page has only the order's id, and can't tell whether the order contains prescription medicine.
  showUnknownResult(orderId, { isRx: false })
  openPage('pages/web-view/web-view', { url, orderId })
}
