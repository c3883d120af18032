/**
 * Payments for whoever hears their result by a call: yes, no, or nothing as long as nobody knows. It comes once, and only while
 * the page that has paid is in front. Pages pay with `usePayment`, which also remembers what is open.
 */
import { msg } from '@/kit/notices'
import { pathTo, staysInFront } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { companion } from '@/kit/settings'
import type { Code, Id } from '@/types/account'
import type { IsPaid, Standing } from '@/payment/paymentChecks'
import { orderResult, programWay, orderWay, rechargeWay } from '@/payment/waysToPay'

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

/** Opens the payment page of the companion mini program, from which the app learns nothing back. Tells whether it could. */
export function openMiniProgram(orderId: Id, payMoney: Code, payType?: Code): boolean {
  if (!phone.hasWeChat()) return msg('您的手机上未安装微信')
  const path = pathTo('topic/wxPay/index', { orderId, payMoney, payType: payType || undefined })
  phone
    .openMiniProgram({ ...companion, path })
    .catch((error: unknown) => console.warn('The mini program did not open.', error))
  return true
}
