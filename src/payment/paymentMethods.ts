/**
 * The ways to pay and to check the result. The server decides how something is paid: on the cashier's web page, in the
 * phone's payment sheet, or by the server itself, in which case the app only checks the result.
 *
 * A payment belongs to the page that is active when it starts: nothing opens once that page is covered or closed.
 */
import { watch } from 'vue'
import { showAlert } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
import { loadIng, msg } from '@/kit/notices'
import { activePage, openPage, createActivePageCheck } from '@/kit/pages'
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
import { checkPaymentOnce, pollPayment, type IsPaid, type PollingOptions, type PaymentState } from './paymentChecks'

/**
 * Records whether money may be on its way: true as soon as the user can pay, false if they close the payment sheet
 * without paying.
 */
type SetPending = (isPending: boolean) => void
/** Starts a payment and resolves to its state. */
export type PaymentMethod = (id: Id, setPending: SetPending) => Promise<PaymentState>

/** Shows the loading indicator until the returned function is called or another page becomes active. */
function showIndicator(): () => void {
  const hide = loadIng()
  const stop = watch(activePage, hide, { flush: 'sync' })
  return () => (stop(), hide())
}

/** How to check the result of a payment. */
export interface PaymentChecker {
  /** Checks at the default pace. */
  poll: (id: Id, isQuiet?: boolean) => Promise<PaymentState>
  pollAt: (id: Id, pace: PollingOptions) => Promise<PaymentState>
  /** Checks once, without waiting. */
  checkOnce: (id: Id) => Promise<IsPaid>
}
function createChecker<Sent extends object>(
  path: Endpoint<PayCheck, Sent>,
  fieldsOf: (id: Id) => Sent,
): PaymentChecker {
  async function pollAt(id: Id, pace: PollingOptions) {
    const hide = pace.isQuiet ? undefined : showIndicator()
    const paymentState = await pollPayment(path, fieldsOf(id), pace)
    hide?.()
    return paymentState
  }
  return {
    poll: (id, isQuiet) =>
      pollAt(id, isQuiet ? { interval: 2000, maxResponses: 1, isQuiet } : { interval: 800, maxResponses: 6 }),
    pollAt,
    checkOnce: (id) => checkPaymentOnce(path, fieldsOf(id)),
  }
}
export const orderChecker = createChecker(order_check, (id) => ({ id }))
/** For recharges and memberships. */
export const memberChecker = createChecker(member_check, (id) => ({ logsId: id }))
/** For recharges and memberships settled by the server itself: the endpoint expects the id in another field. */
const settledChecker = createChecker(member_check, (id) => ({ strategyId: id }))
/** For orders paid in the companion mini program. */
export const programChecker = createChecker(order_check_v2, (id) => ({ id }))

/** Checks without the loading indicator, for pages that show a waiting state of their own. */
export const withoutIndicator = (checker: PaymentChecker): PaymentChecker => ({
  ...checker,
  poll: (id) => checker.poll(id, true),
})

/** The region looked up last, of the user or of a store. The payment provider expects it as the buyer's location. */
function lastRegion() {
  const { province, city } = getStorage('loctionAddressMap') || {}
  return { province, city }
}

const isSettled = ({ type }: PayResponse) => type === 2 || type === 3

function openCashier({ payUrl }: PayResponse, setPending: SetPending, orderId?: Id): PaymentState {
  setPending(true)
  openPage('pages/web-view/web-view', { url: payUrl, orderId })
  return 'away'
}

async function payInSheet({ timeStamp, nonceStr, packages, signType, sign }: PayResponse, setPending: SetPending) {
  setPending(true)
  const isPaid = await phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })
  if (!isPaid) setPending(false)
  return isPaid
}

/** The server may have refused the payment because an earlier attempt succeeded, whose response was lost. */
async function stateAfterRefusal(orderId: Id): Promise<PaymentState> {
  const isPaid = await orderChecker.checkOnce(orderId)
  return isPaid === undefined ? 'unknown' : isPaid ? 'paid' : 'unpaid'
}

export const orderMethod: PaymentMethod = async (id, setPending) => {
  const isInFront = createActivePageCheck()
  const outcome = await callOrNotify('POST', order_pay, { id, ...lastRegion() })
  if (!outcome.ok) return outcome.reason === 'refused' ? stateAfterRefusal(id) : 'none'
  const data = outcome.data ?? {}
  if (data.channel === CASHIER) return isInFront() ? openCashier(data, setPending, id) : 'none'
  const isBusy = Number(data.code) === ALREADY_PAYING
  // Neither settled nor being paid: the payment continues elsewhere.
  if (!isBusy && !isSettled(data)) return 'away'

  setPending(true)
  const isQuiet = !isInFront()
  if (!isBusy) return orderChecker.pollAt(id, { interval: 800, maxResponses: 5, isQuiet })
  if ((await orderChecker.pollAt(id, { interval: 750, maxResponses: 4, isQuiet })) === 'paid') return 'paid'
  const content = '当前订单正在支付或30秒后重试'
  // The caller may close the page next, and the message with it, so this waits until the user has read it.
  if (isInFront()) await showAlert(content, '我知道了')
  return 'none'
}

export const rechargeMethod =
  (status: Code): PaymentMethod =>
  async (id, setPending) => {
    const isInFront = createActivePageCheck()
    const outcome = await callOrNotify('POST', member_pay, { id, status })
    if (!outcome.ok) return 'none'
    const data = outcome.data ?? {}
    const pace = { interval: 200, maxResponses: 5, isQuiet: !isInFront() }
    if (data.type === 2) {
      setPending(true)
      return settledChecker.pollAt(id, pace)
    }
    if (!isInFront()) return 'none'
    if (data.channel === CASHIER) return openCashier(data, setPending)
    return (await payInSheet(data, setPending)) ? memberChecker.pollAt(id, pace) : 'unpaid'
  }

/** For payments inside the companion mini program. */
export const programMethod =
  (openId: string, payType?: Code): PaymentMethod =>
  async (id, setPending) => {
    const isInFront = createActivePageCheck()
    const forMember = Number(payType) === MEMBER_PAYMENT
    const fields = { id, openId, ...lastRegion(), ...(forMember && { status: MEMBER_PAYMENT }) }
    const outcome = await callOrNotify('POST', forMember ? member_pay_v2 : order_pay_v2, fields)
    if (!outcome.ok) return 'none'
    const data = outcome.data ?? {}
    const checker = forMember ? memberChecker : programChecker
    if (isSettled(data)) {
      setPending(true)
      return checker.pollAt(id, { interval: 200, maxResponses: 5, isQuiet: !isInFront() })
    }
    if (!isInFront()) return 'none'
    if (await payInSheet(data, setPending)) return checker.pollAt(id, { interval: 500, maxResponses: 6 })
    msg('支付失败')
    return 'unpaid'
  }
