/**
 * Payment functions that call back with the result: true, false, or undefined if it is unknown. They call back at most
 * once, and only while the page that started the payment is active. Facade for external callers: code of the app uses
 * `usePayment` (payment/usePayment), which also keeps track of open payments.
 */
import { createActivePageCheck } from '@/kit/pages'
import type { IsPaid, PaymentState } from '@/payment/paymentChecks'
import { orderChecker, createProgramMethod, orderPaymentMethod, createRechargeMethod } from '@/payment/paymentMethods'
import type { Code, Id } from '@/types/account'

export type OnResult = (isSuccess: IsPaid) => void

async function reportResult(pendingState: Promise<PaymentState>, onResult: OnResult) {
  const isPageActive = createActivePageCheck()
  const paymentState = await pendingState
  if (paymentState === 'none' || paymentState === 'away' || !isPageActive()) return
  onResult(paymentState === 'paid' || (paymentState === 'unpaid' ? false : undefined))
}
const ignoreOpenState = () => {}

export const payOrder = (orderId: Id, onResult: OnResult) =>
  reportResult(orderPaymentMethod(orderId, ignoreOpenState), onResult)

/** Checks the result of an order that was paid on the cashier page. */
export const paySuccess = (orderId: Id, onResult: OnResult) => reportResult(orderChecker.poll(orderId), onResult)

/** Pays inside the companion mini program; `payType` comes from its route. */
export const payAppOrder = (orderId: Id, openId: string, payType: Code | undefined, onResult: OnResult) =>
  reportResult(createProgramMethod(openId, payType)(orderId, ignoreOpenState), onResult)

/** Pays a wallet recharge. Doesn't call back if the user closes the payment sheet. */
export const balancePay = (id: Id, status: Code, _amount: Code, onResult: OnResult) =>
  reportResult(
    createRechargeMethod(status)(id, ignoreOpenState),
    (isSuccess) => isSuccess !== false && onResult(isSuccess),
  )
