/**
 * Handles a payment from the tap on the button until the page knows the result.
 *
 * Prevents double payments. Users who read that a payment has failed pay again, so `unpaid` is only reported if this
 * attempt can't have been paid. While a payment is open, its page keeps checking the result, and the user has to
 * confirm before they pay for the same thing again or cancel it.
 */
import { computed, ref, shallowRef } from 'vue'
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT_STATUS } from '@/types/payment'
import {
  markPaymentClosed,
  markPaymentOpen,
  getNextOpenPaymentId,
  getLatestOpenPaymentId,
  getOpenPaymentIds,
  type PaymentKind,
} from './openPayments'
import type { PaymentState } from './paymentChecks'
import { cancelQuestion, payAgainQuestion } from './paymentQuestions'
import { memberChecker, createRechargeMethod, type PaymentChecker, type PaymentMethod } from './paymentMethods'

/** Something that can be paid: how its payment starts, and how its result is checked. */
export interface Payable {
  kind: PaymentKind
  startPayment: PaymentMethod
  checker: PaymentChecker
  /**
   * Returns the id of an open payment for the page to check, also one started on another page or before a reload.
   * Several open payments take turns: `previousId` is the id of the one checked last.
   */
  findOpenPaymentId?: (previousId?: Id) => Id | undefined
}
export const payableRecharges: Payable = {
  kind: 'recharge',
  startPayment: createRechargeMethod(MEMBER_PAYMENT_STATUS),
  checker: memberChecker,
  findOpenPaymentId: (previousId) => getNextOpenPaymentId('recharge', previousId),
}

/** Each callback receives the id of the order, recharge or membership. */
export interface PaymentCallbacks {
  onPaid: (id: Id) => void
  /**
   * This attempt was certainly not paid, e.g. because the user has closed the payment sheet. An earlier attempt may
   * still be open.
   */
  onUnpaid?: (id: Id) => void
  /** The result isn't known yet. The page keeps checking, and `onPaid` or `onUnpaid` runs when there is a result. */
  onUnknown?: (id: Id) => void
}

/**
 * Creates what is to be paid, e.g. an order, and returns its id. If an earlier payment may have succeeded, receives the
 * `question` that the user has to confirm first.
 */
type CreateItem = (question?: DialogOptions) => Promise<Id | undefined>

const showUnknownResultMessage = () => void msg('支付结果确认中，请勿重复支付')

/**
 * Reports the result of each payment to the page once, whether it comes from the payment itself or from a check after
 * the user has returned from the cashier's web page.
 */
export function usePayment(
  { kind, startPayment, checker, findOpenPaymentId = () => undefined }: Payable,
  callbacks: PaymentCallbacks,
) {
  const { onPaid, onUnpaid, onUnknown = showUnknownResultMessage } = callbacks
  const { isActive } = usePage()
  /** Id of the open payment that this page checks. */
  const pendingPaymentId = ref(findOpenPaymentId())
  /** Whether the page shows that the result of `pendingPaymentId` isn't known yet. */
  const isResultUnknown = ref(pendingPaymentId.value !== undefined)
  /** The payment in progress, or the check in flight. Only the latest counts: results of earlier ones are ignored. */
  const currentCheck = shallowRef<{ id: Id }>()
  const isPaying = computed(() => currentCheck.value !== undefined && !isResultUnknown.value)
  /** While a tap on a button for paying or cancelling is being processed, further taps are ignored. */
  let isTapInProgress = false

  /** Waits for the state of a payment and reports it to the page. Resolves to false if the payment hasn't started. */
  async function trackPayment(id: Id, pendingState: Promise<PaymentState>): Promise<boolean> {
    const check = { id }
    currentCheck.value = check
    const paymentState = await pendingState
    if (currentCheck.value !== check) return true
    currentCheck.value = undefined
    // If the user is on another page, a successful payment stays open, and is reported when they return.
    const isPaidAndReportable = paymentState === 'paid' && isActive.value
    if (isPaidAndReportable) markPaymentClosed(kind, id)
    const isResultFinal = isPaidAndReportable || paymentState === 'unpaid'
    const hasStarted = paymentState !== 'none'
    const isOpen = hasStarted && !isResultFinal
    const nextOpenId = paymentState === 'open' ? findOpenPaymentId(id) : undefined
    pendingPaymentId.value = isOpen ? (nextOpenId ?? id) : findOpenPaymentId()
    if (!isOpen) isResultUnknown.value = pendingPaymentId.value !== undefined
    if (paymentState === 'away' || !isActive.value) return hasStarted

    if (isPaidAndReportable) onPaid(id)
    else if (isResultFinal) onUnpaid?.(id)
    else if (isOpen && !isResultUnknown.value) {
      isResultUnknown.value = true
      onUnknown(id)
    }
    // After `unknown`, the checks continue when the user returns to the page.
    if (paymentState !== 'unknown') void continueChecking()
    return hasStarted
  }
  async function continueChecking() {
    const id = pendingPaymentId.value
    if (!isActive.value || id === undefined || currentCheck.value) return
    const isQuiet = isResultUnknown.value
    await trackPayment(id, checker.poll(id, isQuiet))
  }
  onShow(() => void continueChecking())

  /**
   * Checks whether an open payment has succeeded in the meantime: the one with this id or, without an id, any of the
   * same kind. If so, reports it to the page.
   */
  async function reportIfPaid(id?: Id): Promise<boolean> {
    const openIds = getOpenPaymentIds(kind, id)
    const results = await Promise.all(openIds.map(checker.checkOnce))
    const paidId = openIds[results.indexOf(true)]
    return paidId !== undefined && trackPayment(paidId, Promise.resolve('paid'))
  }

  async function pay(idOrCreateItem: Id | CreateItem, isConfirmedUnpaid = false): Promise<boolean> {
    const hasId = typeof idOrCreateItem !== 'function'
    const existingId = hasId ? idOrCreateItem : undefined
    if ((await reportIfPaid(existingId)) || !isActive.value) return false
    const mayHavePaid = !isConfirmedUnpaid && getLatestOpenPaymentId(kind, existingId) !== undefined
    const question = mayHavePaid ? payAgainQuestion(kind) : undefined
    if (hasId && question && !(await showConfirm(question))) return false
    const id = hasId ? idOrCreateItem : await idOrCreateItem(question)
    if (id === undefined || !isActive.value) return false
    isResultUnknown.value = false
    // If this attempt fails, money from an earlier one may still be on its way, so the payment stays open.
    const hasEarlierPayment = getLatestOpenPaymentId(kind, id) !== undefined
    const setOpen = (isOpen: boolean) => {
      if (isOpen) markPaymentOpen(kind, id)
      else if (!hasEarlierPayment) markPaymentClosed(kind, id)
    }
    return trackPayment(id, startPayment(id, setOpen))
  }
  async function cancelUnpaid(id: Id, cancel: (question?: DialogOptions) => Promise<boolean>): Promise<boolean> {
    const isCurrentPayment = String(currentCheck.value?.id ?? pendingPaymentId.value) === String(id)
    // Stops checking, so that no result is reported while the user decides.
    if (isCurrentPayment) currentCheck.value = pendingPaymentId.value = undefined
    if (await reportIfPaid(id)) return false
    const question = getLatestOpenPaymentId(kind, id) === undefined ? undefined : cancelQuestion
    // The question must not appear on top of another page.
    const isCancelled = (!question || isActive.value) && (await cancel(question))
    if (isCancelled) markPaymentClosed(kind, id)
    if (isCurrentPayment && isCancelled) isResultUnknown.value = false
    if (isCurrentPayment && !isCancelled) {
      pendingPaymentId.value = id
      void continueChecking()
    }
    return isCancelled
  }
  async function runExclusively(action: () => Promise<boolean>): Promise<boolean> {
    isTapInProgress = true
    return action().finally(() => (isTapInProgress = false))
  }

  return {
    pendingPaymentId,
    isResultUnknown,
    isPaying,
    /**
     * Pays for an existing order or recharge by its id, or for one that a function creates. The function runs only if
     * no earlier payment has succeeded. Set `isConfirmedUnpaid` if the user has confirmed that they haven't paid yet.
     *
     * Resolves to true if the payment has started, or if the tap was ignored because another payment or cancellation is
     * in progress. Otherwise, an earlier payment has been reported to `onPaid`, or the user has seen the reason or has
     * left the page.
     */
    pay: async (...args: Parameters<typeof pay>) =>
      isTapInProgress || isPaying.value || runExclusively(() => pay(...args)),
    /**
     * Cancels an order or recharge with `cancel`. If the user may have paid already, `cancel` receives a question that
     * they have to confirm first. If the payment has succeeded in the meantime, reports that instead and resolves to
     * false. While the user decides, and after the cancellation, no payment result is reported for this order or
     * recharge.
     */
    cancelUnpaid: async (...args: Parameters<typeof cancelUnpaid>) =>
      !isTapInProgress && runExclusively(() => cancelUnpaid(...args)),
  }
}
