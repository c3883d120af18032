/**
 * Starting a payment and learning its result. The server decides how it is paid: on the cashier's web page, in the
 * phone's payment sheet, or by the server itself, which the app only has to confirm.
 *
 * There are three results: yes, no, and not known. Whoever reads that a payment has failed pays once more, so "no" is only
 * said where nobody can have paid: the server has refused to begin, or the payment sheet was closed.
 *
 * Pages answer a result by replacing themselves. So a payment belongs to the page that is in front when it starts: while
 * that page is covered or closed, no page opens and no result is reported. It asks for the state when it shows again.
 * `usePayment` does all that for a page.
 */
import { watch } from 'vue'
import { alertMsgs } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { front, openPage, pathTo, staysInFront } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { companion } from '@/kit/settings'
import { getStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import {
  member_check,
  member_pay,
  member_pay_v2,
  order_check,
  order_check_v2,
  order_pay,
  order_pay_v2,
} from '@/types/endpoints'
import { ALREADY_PAYING, CASHIER, MEMBER_PAYMENT, type PayCheck, type PayResponse } from '@/types/payment'
import { keepPayment, openPayment } from './openPayments'
import { isPaidNow, standingOf, type IsPaid, type Pace } from './paymentChecks'

export type OnResult = (isSuccess: IsPaid) => void

/** The loading indicator, for as long as the page in front stays there. */
function indicate(): () => void {
  const hide = loadIng()
  const stop = watch(front, hide, { flush: 'sync' })
  return () => (stop(), hide())
}

/** Where the user was last seen; the payment provider asks for it. */
function lastPlace() {
  const { province, city } = getStorage('loctionAddressMap') || {}
  return { province, city }
}

/** Reports how a payment stands. Tells whether that is still open, or the page has not heard it. */
async function check<Sent extends object>(
  path: Endpoint<PayCheck, Sent>,
  fields: Sent,
  pace: Pace,
  onResult: OnResult,
): Promise<boolean> {
  const isInFront = staysInFront()
  const hide = pace.isQuiet ? undefined : indicate()
  const standing = await standingOf(path, fields, pace)
  hide?.()
  if (!isInFront()) return true
  onResult(standing === 'paid' || undefined)
  return standing === 'open'
}

const isSettled = ({ type }: PayResponse) => type === 2 || type === 3
const payInSheet = ({ timeStamp, nonceStr, packages, signType, sign }: PayResponse) =>
  phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })

/** Of what happens there nothing is heard: the page asks when it shows again. */
function openCashier({ payUrl }: PayResponse, orderId?: Id): true {
  openPage('pages/web-view/web-view', { url: payUrl, orderId })
  return true
}

/** Who has been at the cashier for an order may have paid it, even if the provider hasn't said so yet. */
const atCashier = (orderId: Id) => `order ${orderId}`

/** Pays an order. Tells whether asking `paySuccess` will bring a result. */
export async function payOrder(orderId: Id, onResult: OnResult): Promise<boolean> {
  const isInFront = staysInFront()
  const isPaid = () => isPaidNow(order_check, { id: orderId })
  const tell: OnResult = (isSuccess) => void (isInFront() && onResult(isSuccess))
  if (openPayment(atCashier(orderId)) && (await isPaid())) {
    tell(true)
    return false
  }
  const outcome = await callAloud('POST', order_pay, { id: orderId, ...lastPlace() })
  if (!isInFront()) return outcome.ok
  if (!outcome.ok) {
    // An earlier try has paid it, perhaps, and its answer was lost.
    if (outcome.why === 'refused') tell(await isPaid())
    return false
  }
  const data = outcome.data ?? {}
  if (data.channel === CASHIER) {
    keepPayment(atCashier(orderId), orderId)
    return openCashier(data, orderId)
  }
  const checked = (pace: Pace, then: OnResult) => check(order_check, { id: orderId }, pace, then)
  if (data.code === ALREADY_PAYING) {
    await checked({ every: 750, answers: 4 }, (isSuccess) =>
      isSuccess ? onResult(true) : alertMsgs('当前订单正在支付或30秒后重试', '我知道了'),
    )
    return false
  }
  return isSettled(data) ? checked({ every: 800, answers: 5 }, onResult) : true
}

/** Asks for a result that comes from elsewhere. Pages that say by themselves that they wait for it ask quietly. */
const resultOf =
  <Sent extends object>(path: Endpoint<PayCheck, Sent>, fieldsOf: (id: Id) => Sent) =>
  (id: Id, onResult: OnResult, isQuiet = false) =>
    check(path, fieldsOf(id), isQuiet ? { every: 2000, answers: 1, isQuiet } : { every: 800, answers: 6 }, onResult)

/** For an order paid at the cashier; for a recharge or a membership; and for an order paid in the companion mini program. */
export const paySuccess = resultOf(order_check, (id) => ({ id }))
export const rechargeSuccess = resultOf(member_check, (id) => ({ logsId: id }))
export const appOrderSuccess = resultOf(order_check_v2, (id) => ({ id }))

/** Pays inside the companion mini program; `payType` comes from its route. */
export async function payAppOrder(
  orderId: Id,
  openId: string,
  payType: number | string | undefined,
  onResult: OnResult,
): Promise<boolean> {
  const isInFront = staysInFront()
  const forMember = Number(payType) === MEMBER_PAYMENT
  const fields = { id: orderId, openId, ...lastPlace(), ...(forMember && { status: MEMBER_PAYMENT }) }
  const outcome = await callAloud('POST', forMember ? member_pay_v2 : order_pay_v2, fields)
  if (!outcome.ok || !isInFront()) return outcome.ok
  const checked = (pace: Pace) =>
    forMember
      ? check(member_check, { logsId: orderId }, pace, onResult)
      : check(order_check_v2, { id: orderId }, pace, onResult)

  const data = outcome.data ?? {}
  if (isSettled(data)) return checked({ every: 200, answers: 5 })
  if (await payInSheet(data)) return checked({ every: 500, answers: 6 })
  msg('支付失败')
  if (isInFront()) onResult(false)
  return false
}

/** Pays a wallet recharge. When the user closes the payment sheet it reports nothing, and tells that nothing is open. */
export async function balancePay(
  id: Id,
  status: number | string,
  _amount: number | string,
  onResult: OnResult,
): Promise<boolean> {
  const isInFront = staysInFront()
  const outcome = await callAloud('POST', member_pay, { id, status })
  if (!outcome.ok || !isInFront()) return outcome.ok
  const data = outcome.data ?? {}
  const pace = { every: 200, answers: 5 }
  if (data.type === 2) return check(member_check, { strategyId: id }, pace, onResult)
  if (data.channel === CASHIER) return openCashier(data)
  return (await payInSheet(data)) && check(member_check, { logsId: id }, pace, onResult)
}

/** Opens the payment page of the companion mini program, from which the app learns nothing back. Tells whether it could. */
export function openMiniProgram(orderId: Id, payMoney: number | string, payType?: number | string): boolean {
  if (!phone.hasWeChat()) return msg('您的手机上未安装微信')
  const path = pathTo('topic/wxPay/index', { orderId, payMoney, payType: payType || undefined })
  phone
    .openMiniProgram({ ...companion, path })
    .catch((error: unknown) => console.warn('The mini program did not open.', error))
  return true
}
