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

/**
 * Returns the debt that the signed-in user wants to pay. The first of the request's `fields` that isn't empty contains
 * the debt's id.
 */
function requestedDebt(request: ApiRequest, ...fields: string[]) {
  const id = fields.map((field) => request.text(field)).find(Boolean) ?? ''
  return request.world.payments.findDebt(request.requireUser().id, id)
}
type Debt = ReturnType<typeof requestedDebt>

/** Values of `type` in a `PayResponse`. */
const [PAYMENT_REQUIRED, PAID_FROM_BALANCES] = [1, 2]

/** Response that makes the app open the cashier, a web page. */
const cashierResponse = (ticket: string): PayResponse => ({
  type: PAYMENT_REQUIRED,
  channel: CASHIER_CHANNEL,
  payUrl: `/partner/cashier?${new URLSearchParams({ merchant: 'Varnolo', ticket, lang: 'zh-CN' })}`,
})
/** Response that makes the app open the phone's payment sheet. */
const paymentSheetResponse = (ticket: string): PayResponse => ({
  type: PAYMENT_REQUIRED,
  timeStamp: String(Math.floor(Date.now() / 1000)),
  nonceStr: ticket.slice(0, 8),
  packages: `prepay_id=${ticket}`,
  signType: 'RSA',
  sign: 'stand-in',
})

/**
 * Starts a payment attempt and returns the response that `toResponse` creates from its ticket. If balances cover the
 * full amount, the server settles the payment itself.
 */
function pay({ world }: ApiRequest, debt: Debt, toResponse: (ticket: string) => PayResponse): PayResponse {
  if (debt.isPaid) throw new ApiError('该订单已支付')
  if (debt.isCancelled) throw new ApiError('该订单已取消，请重新下单')
  if (debt.amount > 0) return toResponse(world.payments.startAttempt(debt))
  debt.isSettling = true
  return { type: PAID_FROM_BALANCES }
}

const checkPaymentOf =
  (...fields: string[]) =>
  (request: ApiRequest) => ({ isSuccess: request.world.payments.checkPayment(requestedDebt(request, ...fields)) })

export function paymentRoutes({ post }: Endpoints) {
  post(order_pay, (request) => {
    const debt = requestedDebt(request, 'id')
    return request.world.payments.hasOpenAttempt(debt)
      ? { code: PAYMENT_IN_PROGRESS }
      : pay(request, debt, cashierResponse)
  })
  post(order_pay_v2, (request) => pay(request, requestedDebt(request, 'id'), paymentSheetResponse))
  // Amounts up to 100 yuan use the payment sheet and larger ones the cashier, so that both can be tested.
  post(member_pay, (request) => {
    const debt = requestedDebt(request, 'id')
    return pay(request, debt, debt.amount > 100_00 ? cashierResponse : paymentSheetResponse)
  })
  post(member_pay_v2, (request) => pay(request, requestedDebt(request, 'id'), paymentSheetResponse))
  post(order_check, checkPaymentOf('id'))
  post(order_check_v2, checkPaymentOf('id'))
  post(member_check, checkPaymentOf('logsId', 'strategyId'))
}
