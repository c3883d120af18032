/**
 * The ways to pay and to check the result. The server decides how something is paid: on the cashier's web page, in the
 * phone's payment sheet, or by the server itself, in which case the app only checks the result.
 *
 * A payment belongs to the page that is active when it starts: nothing opens once that page is covered or closed.
 */
import { watch } from 'vue'
import { inform } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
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

/**
 * Records whether money may be on its way: true as soon as the user can pay, false if they close the payment sheet
 * without paying.
 */
type Mark = (isOpen: boolean) => void
/** Starts a payment and resolves to its state. */
export type Way = (id: Id, mark: Mark) => Promise<Standing>

/** Shows the loading indicator until another page becomes active. */
function indicate(): () => void {
  const hide = loadIng()
  const stop = watch(front, hide, { flush: 'sync' })
  return () => (stop(), hide())
}

/** How to check the result of a payment. */
export interface Result {
  /** Checks at the default pace. */
  ask: (id: Id, isQuiet?: boolean) => Promise<Standing>
  at: (id: Id, pace: Pace) => Promise<Standing>
  /** Checks once, without waiting. */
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
/** For recharges and memberships. */
export const memberResult = resultOf(member_check, (id) => ({ logsId: id }))
/** For recharges and memberships settled by the server itself: the endpoint expects the id in another field. */
const settledResult = resultOf(member_check, (id) => ({ strategyId: id }))
/** For orders paid in the companion mini program. */
export const programResult = resultOf(order_check_v2, (id) => ({ id }))

/** Checks without the loading indicator, for pages that show a waiting state of their own. */
export const quietly = (result: Result): Result => ({ ...result, ask: (id) => result.ask(id, true) })

/** The region looked up last, of the user or of a store. The payment provider expects it as the buyer's location. */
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

async function payInSheet({ timeStamp, nonceStr, packages, signType, sign }: PayResponse, mark: Mark) {
  mark(true)
  const isPaid = await phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })
  if (!isPaid) mark(false)
  return isPaid
}

/** The server may have refused the payment because an earlier attempt succeeded, whose response was lost. */
async function whyRefused(orderId: Id): Promise<Standing> {
  const isPaid = await orderResult.now(orderId)
  return isPaid === undefined ? 'unknown' : isPaid ? 'paid' : 'unpaid'
}

export const orderWay: Way = async (id, mark) => {
  const isInFront = staysInFront()
  const outcome = await callOrNotify('POST', order_pay, { id, ...lastPlace() })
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
  // The caller may close the page next, and the message with it, so this waits until the user has read it.
  if (isInFront()) await inform(content, '我知道了')
  return 'none'
}

export const rechargeWay =
  (status: Code): Way =>
  async (id, mark) => {
    const isInFront = staysInFront()
    const outcome = await callOrNotify('POST', member_pay, { id, status })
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

/** For payments inside the companion mini program. */
export const programWay =
  (openId: string, payType?: Code): Way =>
  async (id, mark) => {
    const isInFront = staysInFront()
    const forMember = Number(payType) === MEMBER_PAYMENT
    const fields = { id, openId, ...lastPlace(), ...(forMember && { status: MEMBER_PAYMENT }) }
    const outcome = await callOrNotify('POST', forMember ? member_pay_v2 : order_pay_v2, fields)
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
