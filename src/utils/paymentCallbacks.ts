/**
 * Payment functions that call back with the result: true, false, or undefined if it is unknown. They call back at most
 * once, and only while the page that started the payment is active. Facade for external callers: code of the app uses
 * `usePayment` (payment/usePayment), which also keeps track of open payments.
 */
import { staysInFront } from '@/kit/pages'
import type { IsPaid, Standing } from '@/payment/paymentChecks'
import { orderResult, programWay, orderWay, rechargeWay } from '@/payment/waysToPay'
import type { Code, Id } from '@/types/account'

export type OnResult = (isSuccess: IsPaid) => void

async function tell(asked: Promise<Standing>, onResult: OnResult) {
  const isInFront = staysInFront()
  const standing = await asked
  if (standing === 'none' || standing === 'away' || !isInFront()) return
  onResult(standing === 'paid' || (standing === 'unpaid' ? false : undefined))
}
const forgotten = () => {}

export const payOrder = (orderId: Id, onResult: OnResult) => tell(orderWay(orderId, forgotten), onResult)

/** Checks the result of an order that was paid on the cashier page. */
export const paySuccess = (orderId: Id, onResult: OnResult) => tell(orderResult.ask(orderId), onResult)

/** Pays inside the companion mini program; `payType` comes from its route. */
export const payAppOrder = (orderId: Id, openId: string, payType: Code | undefined, onResult: OnResult) =>
  tell(programWay(openId, payType)(orderId, forgotten), onResult)

/** Pays a wallet recharge. Doesn't call back if the user closes the payment sheet. */
export const balancePay = (id: Id, status: Code, _amount: Code, onResult: OnResult) =>
  tell(rechargeWay(status)(id, forgotten), (isSuccess) => isSuccess !== false && onResult(isSuccess))
