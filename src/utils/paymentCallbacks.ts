/**
 * Payment functions that call back with the result: true, false, or undefined if it is unknown. They don't call back if
 * the payment doesn't start, if it continues on another page, or after the user has left the page that started it.
 * Facade for external callers: code of the app uses `usePayment` (payment/usePayment), which also keeps track of open
 * payments.
 */
import { createActivePageCheck } from '@/kit/pages'
import type { IsPaid, PaymentState } from '@/payment/paymentChecks'
import { orderChecker, createProgramMethod, orderPaymentMethod, createRechargeMethod } from '@/payment/paymentMethods'
import type { Code, Id } from '@/types/account'

export type OnResult = (isSuccess: IsPaid) => void

async function reportResult(payment: Promise<PaymentState>, onResult: OnResult) {
  const isPageActive = createActivePageCheck()
  const paymentState = await payment
  if (paymentState === 'none' || paymentState === 'away' || !isPageActive()) return
  if (paymentState === 'paid') onResult(true)
  else if (paymentState === 'unpaid') onResult(false)
  else onResult(undefined)
}
/** Payment methods report whether the payment is open. Only `usePayment` needs that. */
const ignoreOpenState = () => {}

export const payOrder = (orderId: Id, onResult: OnResult) =>
  reportResult(orderPaymentMethod(orderId, ignoreOpenState), onResult)

/** Checks whether an order has been paid on the cashier page. */
export const paySuccess = (orderId: Id, onResult: OnResult) => reportResult(orderChecker.poll(orderId), onResult)

/**
 * Pays for an order inside the companion mini program. If `payType` is `MEMBER_PAYMENT_STATUS`, `orderId` is the id of
 * a recharge or a membership instead.
 */
export const payAppOrder = (orderId: Id, openId: string, payType: Code | undefined, onResult: OnResult) =>
  reportResult(createProgramMethod(openId, payType)(orderId, ignoreOpenState), onResult)

/**
 * Pays a wallet recharge; `status` is `MEMBER_PAYMENT_STATUS`. The amount isn't sent, as the server knows it from the
 * recharge. Doesn't call back if the user closes the payment sheet.
 */
export const balancePay = (id: Id, status: Code, _amount: Code, onResult: OnResult) =>
  reportResult(
    createRechargeMethod(status)(id, ignoreOpenState),
    (isSuccess) => isSuccess !== false && onResult(isSuccess),
  )
