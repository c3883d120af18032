import {
  member_check,
  member_pay,
  member_pay_v2,
  order_check,
  order_check_v2,
  order_pay,
  order_pay_v2,
} from '../../src/types/endpoints'
import { PAYMENT_IN_PROGRESS, CASHIER_CHANNEL, type PayResponse } from '../../src/types/payment'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'

/** Returns a payment of the signed-in user. Endpoints receive its id under different names. */
function requestedDebt(request: ApiRequest, ...names: string[]) {
  const id = names.map((name) => request.text(name)).find(Boolean) ?? ''
  return request.world.payments.findDebt(request.requireUser().id, id)
}
type Debt = ReturnType<typeof requestedDebt>

const cashierResponse = (ticket: string): PayResponse => ({
  type: 1,
  channel: CASHIER_CHANNEL,
  payUrl: `/partner/cashier?${new URLSearchParams({ merchant: 'Varnolo', ticket, lang: 'zh-CN' })}`,
})
const paymentSheetResponse = (ticket: string): PayResponse => ({
  type: 1,
  timeStamp: String(Math.floor(Date.now() / 1000)),
  nonceStr: ticket.slice(0, 8),
  packages: `prepay_id=${ticket}`,
  signType: 'RSA',
  sign: 'stand-in',
})

/** Starts a payment through `startPayment`, or settles it directly if balances cover the full amount. */
function pay({ world }: ApiRequest, debt: Debt, startPayment: (ticket: string) => PayResponse): PayResponse {
  if (debt.isPaid) throw new ApiError('该订单已支付')
  if (debt.isCancelled) throw new ApiError('该订单已取消，请重新下单')
  if (debt.amount > 0) return startPayment(world.payments.startAttempt(debt))
  debt.isSettling = true
  return { type: 2 }
}

const checkPaymentOf =
  (...names: string[]) =>
  (request: ApiRequest) => ({ isSuccess: request.world.payments.checkPayment(requestedDebt(request, ...names)) })

/** Endpoints for paying orders, recharges and memberships. */
export function paymentRoutes({ post }: Endpoints) {
  post(order_pay, (request) => {
    const debt = requestedDebt(request, 'id')
    return request.world.payments.hasOpenAttempt(debt)
      ? { code: PAYMENT_IN_PROGRESS }
      : pay(request, debt, cashierResponse)
  })
  post(order_pay_v2, (request) => pay(request, requestedDebt(request, 'id'), paymentSheetResponse))
  // Small recharges use the payment sheet and larger ones the cashier, so that both can be tested.
  post(member_pay, (request) => {
    const debt = requestedDebt(request, 'id')
    return pay(request, debt, debt.amount > 100_00 ? cashierResponse : paymentSheetResponse)
  })
  post(member_pay_v2, (request) => pay(request, requestedDebt(request, 'id'), paymentSheetResponse))
  post(order_check, checkPaymentOf('id'))
  post(order_check_v2, checkPaymentOf('id'))
  post(member_check, checkPaymentOf('logsId', 'strategyId'))
}
