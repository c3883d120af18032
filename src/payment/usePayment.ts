/**
 * Handles a payment from the tap on the button until the page knows the result.
 *
 * Prevents double payments. Users who read that a payment has failed pay again, so `unpaid` is only reported if nobody
 * can have paid. While a payment is open, its page keeps checking the result, and the user has to confirm before they
 * pay for the same thing again or cancel it.
 */
import { computed, ref, shallowRef } from 'vue'
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT } from '@/types/payment'
import {
  closePayment,
  markPaymentOpen,
  nextOpenPaymentId,
  latestOpenPaymentId,
  openPaymentIds,
  type PaymentKind,
} from './openPayments'
import type { PaymentState } from './paymentChecks'
import { cancelQuestion, payAgainQuestion } from './paymentQuestions'
import { memberChecker, rechargeMethod, type PaymentChecker, type PaymentMethod } from './paymentMethods'

/** Something that can be paid: how its payment starts, and how its result is checked. */
export interface Payable {
  kind: PaymentKind
  startPayment: PaymentMethod
  checker: PaymentChecker
  /**
   * Returns a payment that is still open from another page, or from before a reload, so that the page continues to
   * check it. Several open payments take turns: `after` is the one checked last.
   */
  findOpenPaymentId?: (after?: Id) => Id | undefined
}
export const recharges: Payable = {
  kind: 'recharge',
  startPayment: rechargeMethod(MEMBER_PAYMENT),
  checker: memberChecker,
  findOpenPaymentId: (after) => nextOpenPaymentId('recharge', after),
}

export interface PaymentCallbacks {
  onPaid: (id: Id) => void
  /** Certainly not paid: the server has refused the payment, or the payment sheet was closed. */
  onUnpaid?: (id: Id) => void
  /** The result isn't known. If the page stays open, it receives the result later. */
  onUnknown?: (id: Id) => void
}

/**
 * Creates what is to be paid and returns its id. If an earlier payment may have succeeded, `question` is the question that
 * the user has to confirm first.
 */
type CreateItem = (question?: DialogOptions) => Promise<Id | undefined>

const warn = () => void msg('支付结果确认中，请勿重复支付')

/**
 * Reports the result of each payment to the page once, whether it comes from the payment itself or from a check after
 * the user has returned from the cashier's web page.
 */
export function usePayment(
  { kind, startPayment, checker, findOpenPaymentId = () => undefined }: Payable,
  outcomes: PaymentCallbacks,
) {
  const { onPaid, onUnpaid, onUnknown = warn } = outcomes
  const { isActive } = usePage()
  /** The open payment of this page. */
  const openPaymentId = ref(findOpenPaymentId())
  /** The user has been told that the result isn't known yet. */
  const isResultUnknown = ref(openPaymentId.value !== undefined)
  /**
   * The payment in progress, or the check in flight. A newer one replaces it, and the response to the older one is then
   * ignored.
   */
  const current = shallowRef<{ id: Id }>()
  const isPaying = computed(() => current.value !== undefined && !isResultUnknown.value)
  /** A tap on a button of this payment is being processed. Further taps are ignored. */
  let isBusy = false

  /** Waits for the state of a payment and reports it to the page. Resolves to false if the payment hasn't started. */
  async function trackPayment(id: Id, pendingState: Promise<PaymentState>): Promise<boolean> {
    const attempt = { id }
    current.value = attempt
    const paymentState = await pendingState
    if (current.value !== attempt) return true
    current.value = undefined
    // If the user is on another page, the result is reported when they return.
    const canReportPaid = paymentState === 'paid' && isActive.value
    if (canReportPaid) closePayment(kind, id)
    const isKnown = canReportPaid || paymentState === 'unpaid'
    const hasStarted = paymentState !== 'none'
    const isOpen = hasStarted && !isKnown
    const next = paymentState === 'open' ? findOpenPaymentId(id) : undefined
    openPaymentId.value = isOpen ? (next ?? id) : findOpenPaymentId()
    if (!isOpen) isResultUnknown.value = openPaymentId.value !== undefined
    if (paymentState === 'away' || !isActive.value) return hasStarted

    if (isKnown) (canReportPaid ? onPaid : onUnpaid)?.(id)
    else if (isOpen && !isResultUnknown.value) {
      isResultUnknown.value = true
      onUnknown(id)
    }
    if (paymentState !== 'unknown') void continueChecking()
    return hasStarted
  }
  async function continueChecking() {
    const id = openPaymentId.value
    if (isActive.value && id !== undefined && !current.value)
      await trackPayment(id, checker.poll(id, isResultUnknown.value))
  }
  onShow(() => void continueChecking())

  /**
   * Checks whether an open payment has succeeded in the meantime: the one with this id or, without an id, any of the
   * same kind. If so, reports it to the page.
   */
  async function reportIfPaid(id?: Id): Promise<boolean> {
    const openIds = openPaymentIds(kind, id)
    const results = await Promise.all(openIds.map(checker.checkOnce))
    const paidId = openIds[results.indexOf(true)]
    return paidId !== undefined && trackPayment(paidId, Promise.resolve('paid'))
  }

  async function pay(idOrCreate: Id | CreateItem, isConfirmedUnpaid = false): Promise<boolean> {
    const hasId = typeof idOrCreate !== 'function'
    const existingId = hasId ? idOrCreate : undefined
    if ((await reportIfPaid(existingId)) || !isActive.value) return false
    const question =
      isConfirmedUnpaid || latestOpenPaymentId(kind, existingId) === undefined ? undefined : payAgainQuestion(kind)
    if (hasId && question && !(await showConfirm(question))) return false
    const id = hasId ? idOrCreate : await idOrCreate(question)
    if (id === undefined || !isActive.value) return false
    isResultUnknown.value = false
    // If a second attempt fails, the first one may still have been paid, so the payment stays open.
    const wasOpen = latestOpenPaymentId(kind, id) !== undefined
    const setPending = (isPending: boolean) =>
      isPending ? markPaymentOpen(kind, id) : wasOpen || closePayment(kind, id)
    return trackPayment(id, startPayment(id, setPending))
  }
  async function cancelUnpaid(id: Id, cancel: (question?: DialogOptions) => Promise<boolean>): Promise<boolean> {
    const isCurrentPayment = String(current.value?.id ?? openPaymentId.value) === String(id)
    if (isCurrentPayment) current.value = openPaymentId.value = undefined
    if (await reportIfPaid(id)) return false
    const question = latestOpenPaymentId(kind, id) === undefined ? undefined : cancelQuestion
    // The question must not appear on top of another page.
    const isCancelled = (!question || isActive.value) && (await cancel(question))
    if (isCancelled) closePayment(kind, id)
    if (isCurrentPayment && isCancelled) isResultUnknown.value = false
    if (isCurrentPayment && !isCancelled) {
      openPaymentId.value = id
      void continueChecking()
    }
    return isCancelled
  }
  async function runExclusively(run: () => Promise<boolean>): Promise<boolean> {
    isBusy = true
    return run().finally(() => (isBusy = false))
  }

  return {
    openPaymentId,
    isResultUnknown,
    isPaying,
    /**
     * Pays for an existing id, or for what a function creates once nothing stands in the way. Resolves to true if the
     * payment has started; otherwise the user has seen the reason. With `isConfirmedUnpaid` the user has confirmed that they
     * haven't paid yet.
     */
    pay: async (...args: Parameters<typeof pay>) => isBusy || isPaying.value || runExclusively(() => pay(...args)),
    /**
     * Cancels what would be paid. If it has been paid in the meantime, reports that instead and resolves to false.
     * While the user decides, no other result of the payment is reported; after the cancellation it isn't checked any
     * more. `cancel` receives the question to confirm if the user may have paid already.
     */
    cancelUnpaid: async (...args: Parameters<typeof cancelUnpaid>) =>
      !isBusy && runExclusively(() => cancelUnpaid(...args)),
  }
}
