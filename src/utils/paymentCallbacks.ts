/**
 * Payments that call back with their result: yes, no, or nothing as long as nobody knows. It comes once, and only while the
 * page that has paid is in front. A door for whoever knows these names: the app itself pays with `usePayment`
 * (payment/usePayment), which also remembers what is open.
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

/** Asks for the result of an order that was paid at the cashier. */
export const paySuccess = (orderId: Id, onResult: OnResult) => tell(orderResult.ask(orderId), onResult)

/** Pays inside the companion mini program; `payType` comes from its route. */
export const payAppOrder = (orderId: Id, openId: string, payType: Code | undefined, onResult: OnResult) =>
  tell(programWay(openId, payType)(orderId, forgotten), onResult)

/** Pays a wallet recharge. Of a closed payment sheet nothing is heard. */
export const balancePay = (id: Id, status: Code, _amount: Code, onResult: OnResult) =>
  tell(rechargeWay(status)(id, forgotten), (isSuccess) => isSuccess !== false && onResult(isSuccess))
