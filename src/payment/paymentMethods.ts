/**
 * The ways to pay and to check the result. The server decides how something is paid: on the cashier's web page, in the
 * phone's payment sheet, or by the server itself, in which case the app only checks the result.
 *
 * A payment belongs to the page that is active when it starts: nothing opens once that page is covered or closed.
 */
import { watch } from 'vue'
import { showAlert } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
import { loadIng, msg } from '@/kit/toasts'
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
import {
  PAYMENT_IN_PROGRESS,
  CASHIER_CHANNEL,
  MEMBER_PAYMENT_STATUS,
  type PaymentResult,
  type PayResponse,
} from '@/types/payment'
import { checkPaymentOnce, pollPayment, type IsPaid, type PollingOptions, type PaymentState } from './paymentChecks'

/**
 * Records whether the payment is open, i.e. money may be on its way: true as soon as the user can pay or the server has
 * accepted the payment, false if the user closes the payment sheet without paying.
 */
type SetOpen = (isOpen: boolean) => void
export type PaymentMethod = (id: Id, setOpen: SetOpen) => Promise<PaymentState>

/** Shows the loading indicator until the returned function is called or another page becomes active. */
function showIndicatorOnPage(): () => void {
  const hideLoading = loadIng()
  const stopWatching = watch(activePage, hideLoading, { flush: 'sync' })
  return () => {
    stopWatching()
    hideLoading()
  }
}

export interface PaymentChecker {
  /**
   * Checks repeatedly with the default options and resolves to the state when the checks end. With `isQuiet`, checks
   * once without the loading indicator: callers that poll in the background call this again and again.
   */
  poll: (id: Id, isQuiet?: boolean) => Promise<PaymentState>
  pollWith: (id: Id, options: PollingOptions) => Promise<PaymentState>
  checkOnce: (id: Id) => Promise<IsPaid>
}
function createChecker<Sent extends object>(
  endpoint: Endpoint<PaymentResult, Sent>,
  toFields: (id: Id) => Sent,
): PaymentChecker {
  async function pollWith(id: Id, options: PollingOptions) {
    const hideIndicator = options.isQuiet ? undefined : showIndicatorOnPage()
    const paymentState = await pollPayment(endpoint, toFields(id), options)
    hideIndicator?.()
    return paymentState
  }
  return {
    poll: (id, isQuiet) =>
      pollWith(id, isQuiet ? { intervalMs: 2000, maxResponses: 1, isQuiet } : { intervalMs: 800, maxResponses: 6 }),
    pollWith,
    checkOnce: (id) => checkPaymentOnce(endpoint, toFields(id)),
  }
}
export const orderChecker = createChecker(order_check, (id) => ({ id }))
/** For recharges and memberships. */
export const memberChecker = createChecker(member_check, (id) => ({ logsId: id }))
/**
 * For recharges and memberships that the server has settled itself: the endpoint then expects the id in another field.
 */
const settledMemberChecker = createChecker(member_check, (id) => ({ strategyId: id }))
/** For orders paid in the companion mini program. */
export const programChecker = createChecker(order_check_v2, (id) => ({ id }))

/** Checks without the loading indicator, for pages that show a waiting state of their own. */
export const withoutIndicator = (checker: PaymentChecker): PaymentChecker => ({
  ...checker,
  poll: (id) => checker.poll(id, true),
})

/**
 * The payment provider expects the buyer's location. This is the region that the app looked up last, whether of the
 * user or of a store.
 */
function getPayerLocation() {
  const { province, city } = getStorage('loctionAddressMap') || {}
  return { province, city }
}

/** Values of `type` in the response if the server has settled the payment itself, e.g. from the user's balance. */
const SETTLED_TYPES = [2, 3]
const isSettledByServer = ({ type }: PayResponse) => type !== undefined && SETTLED_TYPES.includes(type)

function openCashier({ payUrl }: PayResponse, setOpen: SetOpen, orderId?: Id): PaymentState {
  setOpen(true)
  openPage('pages/web-view/web-view', { url: payUrl, orderId })
  return 'away'
}

async function payInSheet({ timeStamp, nonceStr, packages, signType, sign }: PayResponse, setOpen: SetOpen) {
  setOpen(true)
  const isPaid = await phone.payInSheet({ timeStamp, nonceStr, package: packages, signType, paySign: sign })
  if (!isPaid) setOpen(false)
  return isPaid
}

/**
 * Checks a payment that the server has refused to start: the reason may be that an earlier attempt succeeded, whose
 * response was lost.
 */
async function stateAfterRefusal(orderId: Id): Promise<PaymentState> {
  const isPaid = await orderChecker.checkOnce(orderId)
  if (isPaid === undefined) return 'unknown'
  return isPaid ? 'paid' : 'unpaid'
}

export const orderPaymentMethod: PaymentMethod = async (id, setOpen) => {
  const isPageActive = createActivePageCheck()
  const response = await callOrNotify('POST', order_pay, { id, ...getPayerLocation() })
  if (!response.ok) return response.reason === 'refused' ? stateAfterRefusal(id) : 'none'
  const data = response.data ?? {}
  if (data.channel === CASHIER_CHANNEL) return isPageActive() ? openCashier(data, setOpen, id) : 'none'
  const isAlreadyBeingPaid = Number(data.code) === PAYMENT_IN_PROGRESS
  // The server has neither settled this payment nor reported an earlier one in progress: the user pays elsewhere.
  if (!isAlreadyBeingPaid && !isSettledByServer(data)) return 'away'

  setOpen(true)
  const isQuiet = !isPageActive()
  if (!isAlreadyBeingPaid) return orderChecker.pollWith(id, { intervalMs: 800, maxResponses: 5, isQuiet })
  if ((await orderChecker.pollWith(id, { intervalMs: 750, maxResponses: 4, isQuiet })) === 'paid') return 'paid'
  const content = '当前订单正在支付或30秒后重试'
  // The caller may close the page next, and the message with it, so this waits until the user has closed the message.
  if (isPageActive()) await showAlert(content, '我知道了')
  return 'none'
}

/** For wallet recharges and memberships. The server expects `MEMBER_PAYMENT_STATUS` as `status`. */
export const createRechargeMethod =
  (status: Code): PaymentMethod =>
  async (id, setOpen) => {
    const isPageActive = createActivePageCheck()
    const response = await callOrNotify('POST', member_pay, { id, status })
    if (!response.ok) return 'none'
    const data = response.data ?? {}
    const options = { intervalMs: 200, maxResponses: 5, isQuiet: !isPageActive() }
    // Unlike for orders, only this type means that the server has settled the payment.
    if (data.type === 2) {
      setOpen(true)
      return settledMemberChecker.pollWith(id, options)
    }
    if (!isPageActive()) return 'none'
    if (data.channel === CASHIER_CHANNEL) return openCashier(data, setOpen)
    return (await payInSheet(data, setOpen)) ? memberChecker.pollWith(id, options) : 'unpaid'
  }

/** For payments inside the companion mini program. `openId` is the id of the user's WeChat account. */
export const createProgramMethod =
  (openId: string, payType?: Code): PaymentMethod =>
  async (id, setOpen) => {
    const isPageActive = createActivePageCheck()
    const isMemberPayment = Number(payType) === MEMBER_PAYMENT_STATUS
    const fields = { id, openId, ...getPayerLocation(), ...(isMemberPayment && { status: MEMBER_PAYMENT_STATUS }) }
    const response = await callOrNotify('POST', isMemberPayment ? member_pay_v2 : order_pay_v2, fields)
    if (!response.ok) return 'none'
    const data = response.data ?? {}
    const checker = isMemberPayment ? memberChecker : programChecker
    if (isSettledByServer(data)) {
      setOpen(true)
      return checker.pollWith(id, { intervalMs: 200, maxResponses: 5, isQuiet: !isPageActive() })
    }
    if (!isPageActive()) return 'none'
    if (await payInSheet(data, setOpen)) return checker.pollWith(id, { intervalMs: 500, maxResponses: 6 })
    msg('支付失败')
    return 'unpaid'
  }
