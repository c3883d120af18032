/**
 * The ways to pay, and to ask how a payment stands. The server decides how something is paid: on the cashier's web page, in
 * the phone's payment sheet, or by the server itself, which the app only has to confirm.
 *
 * A payment belongs to the page that is in front when it starts: nothing opens once that page is covered or closed.
 */
import { watch } from 'vue'
import { inform } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { front, openPage, staysInFront } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import { getStorage } from '@/kit/storage'
import type { Code, Id } from '@/types/account'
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
import { isPaidNow, standingOf, type IsPaid, type Pace, type Standing } from './paymentChecks'

/** Says from when on money can be on its way, and when a closed payment sheet has ended that. */
type Mark = (isOpen: boolean) => void
/** Begins a payment and tells how it stands. */
export type Way = (id: Id, mark: Mark) => Promise<Standing>

/** The loading indicator, for as long as the page in front stays there. */
function indicate(): () => void {
  const hide = loadIng()
  const stop = watch(front, hide, { flush: 'sync' })
  return () => (stop(), hide())
}

/** How the payment of something is asked for. */
export interface Result {
  /** At the usual pace. */
  ask: (id: Id, isQuiet?: boolean) => Promise<Standing>
  at: (id: Id, pace: Pace) => Promise<Standing>
  /** Once, without waiting. */
  now: (id: Id) => Promise<IsPaid>
}
function resultOf<Sent extends object>(path: Endpoint<PayCheck, Sent>, fieldsOf: (id: Id) => Sent): Result {
  async function at(id: Id, pace: Pace) {
    const hide = pace.isQuiet ? undefined : indicate()
    const standing = await standingOf(path, fieldsOf(id), pace)
    hide?.()
    return standing
  }
  return {
    ask: (id, isQuiet) => at(id, isQuiet ? { every: 2000, answers: 1, isQuiet } : { every: 800, answers: 6 }),
    at,
    now: (id) => isPaidNow(path, fieldsOf(id)),
  }
}
export const orderResult = resultOf(order_check, (id) => ({ id }))
/** Of a recharge or a membership. */
export const memberResult = resultOf(member_check, (id) => ({ logsId: id }))
/** Of a recharge or a membership that the server has settled by itself: the check takes its id under another name. */
const settledResult = resultOf(member_check, (id) => ({ strategyId: id }))
/** Of an order paid in the companion mini program. */
export const programResult = resultOf(order_check_v2, (id) => ({ id }))

/** Without the loading indicator, for pages that show by themselves that they wait. */
export const quietly = (result: Result): Result => ({ ...result, ask: (id) => result.ask(id, true) })

/** Where the user was last seen; the payment provider asks for it. */
function lastPlace() {
  const { province, city } = getStorage('loctionAddressMap') || {}
  return { province, city }
}

const isSettled = ({ type }: PayResponse) => type === 2 || type === 3

function openCashier({ payUrl }: PayResponse, mark: Mark, orderId?: Id): Standing {
  mark(true)
  openPage('pages/web-view/web-view', { url: payUrl, orderId })
  return 'away'
}

/** Tells whether the user has paid there. */
async function payInSheet({ timeStamp, nonceStr, packages, signType, sign }: PayResponse, mark: Mark) {
  mark(true)
  const isPaid = await phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })
  if (!isPaid) mark(false)
  return isPaid
}

/** An earlier try has paid it, perhaps, and its answer was lost. */
async function whyRefused(orderId: Id): Promise<Standing> {
  const isPaid = await orderResult.now(orderId)
  return isPaid === undefined ? 'unknown' : isPaid ? 'paid' : 'unpaid'
}

export const orderWay: Way = async (id, mark) => {
  const isInFront = staysInFront()
  const outcome = await callAloud('POST', order_pay, { id, ...lastPlace() })
  if (!outcome.ok) return outcome.why === 'refused' ? whyRefused(id) : 'none'
  const data = outcome.data ?? {}
  if (data.channel === CASHIER) return isInFront() ? openCashier(data, mark, id) : 'none'
  const isBusy = Number(data.code) === ALREADY_PAYING
  if (!isBusy && !isSettled(data)) return 'away'

  mark(true)
  const isQuiet = !isInFront()
  if (!isBusy) return orderResult.at(id, { every: 800, answers: 5, isQuiet })
  if ((await orderResult.at(id, { every: 750, answers: 4, isQuiet })) === 'paid') return 'paid'
  const content = '当前订单正在支付或30秒后重试'
  // What comes next may take the page away, and the question with it.
  if (isInFront()) await inform(content, '我知道了')
  return 'none'
}

/** A recharge. */
export const rechargeWay =
  (status: Code): Way =>
  async (id, mark) => {
    const isInFront = staysInFront()
    const outcome = await callAloud('POST', member_pay, { id, status })
    if (!outcome.ok) return 'none'
    const data = outcome.data ?? {}
    const pace = { every: 200, answers: 5, isQuiet: !isInFront() }
    if (data.type === 2) {
      mark(true)
      return settledResult.at(id, pace)
    }
    if (!isInFront()) return 'none'
    if (data.channel === CASHIER) return openCashier(data, mark)
    return (await payInSheet(data, mark)) ? memberResult.at(id, pace) : 'unpaid'
  }

/** Inside the companion mini program. */
export const programWay =
  (openId: string, payType?: Code): Way =>
  async (id, mark) => {
    const isInFront = staysInFront()
    const forMember = Number(payType) === MEMBER_PAYMENT
    const fields = { id, openId, ...lastPlace(), ...(forMember && { status: MEMBER_PAYMENT }) }
    const outcome = await callAloud('POST', forMember ? member_pay_v2 : order_pay_v2, fields)
    if (!outcome.ok) return 'none'
    const data = outcome.data ?? {}
    const result = forMember ? memberResult : programResult
    if (isSettled(data)) {
      mark(true)
      return result.at(id, { every: 200, answers: 5, isQuiet: !isInFront() })
    }
    if (!isInFront()) return 'none'
    if (await payInSheet(data, mark)) return result.at(id, { every: 500, answers: 6 })
    msg('支付失败')
    return 'unpaid'
  }
