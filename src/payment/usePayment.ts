/**
 * Handles a payment from the tap on the button until the page knows the result.
 *
 * Prevents double payments. Users who read that a payment has failed pay again, so `unpaid` is only reported if nobody
 * can have paid. While a payment is open, its page keeps checking the result, and the user has to confirm before they
 * pay for the same thing again or cancel it.
 */
import { computed, ref, shallowRef } from 'vue'
import { ask, type DialogOptions } from '@/kit/dialogs'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT } from '@/types/payment'
import { closePayment, keepPayment, nextOpen, openPayment, openPayments, type PaidKind } from './openPayments'
import type { Standing } from './paymentChecks'
import { cancelDoubt, payDoubt } from './paymentDoubts'
import { memberResult, rechargeWay, type Result, type Way } from './waysToPay'

/** Something that can be paid: how its payment starts, and how its result is checked. */
export interface Payable {
  kind: PaidKind
  pay: Way
  result: Result
  /**
   * Returns a payment that is still open from another page, or from before a reload, so that the page continues to
   * check it. Several open payments take turns: `after` is the one checked last.
   */
  left?: (after?: Id) => Id | undefined
}
export const recharges: Payable = {
  kind: 'recharge',
  pay: rechargeWay(MEMBER_PAYMENT),
  result: memberResult,
  left: (after) => nextOpen('recharge', after),
}

export interface Outcomes {
  paid: (id: Id) => void
  /** Certainly not paid: the server has refused the payment, or the payment sheet was closed. */
  unpaid?: (id: Id) => void
  /** The result isn't known. If the page stays open, it receives the result later. */
  unsure?: (id: Id) => void
}

/**
 * Creates what is to be paid and returns its id. If an earlier payment may have succeeded, `doubt` is the question that
 * the user has to confirm first.
 */
type Make = (doubt?: DialogOptions) => Promise<Id | undefined>

const warn = () => void msg('支付结果确认中，请勿重复支付')

/**
 * Reports the result of each payment to the page once, whether it comes from the payment itself or from a check after
 * the user has returned from the cashier's web page.
 */
export function usePayment({ kind, pay: way, result, left = () => undefined }: Payable, outcomes: Outcomes) {
  const { paid, unpaid, unsure = warn } = outcomes
  const { isFront } = usePage()
  /** The open payment of this page. */
  const held = ref(left())
  /** The user has been told that the result isn't known yet. */
  const isUnsure = ref(held.value !== undefined)
  /**
   * The payment in progress, or the check in flight. A newer one replaces it, and the response to the older one is then
   * ignored.
   */
  const current = shallowRef<{ id: Id }>()
  const isPaying = computed(() => current.value !== undefined && !isUnsure.value)
  /** A tap on a button of this payment is being processed. Further taps are ignored. */
  let isBusy = false

  /** Waits for the state of a payment and reports it to the page. Resolves to false if the payment hasn't started. */
  async function follow(id: Id, asked: Promise<Standing>): Promise<boolean> {
    const mine = { id }
    current.value = mine
    const standing = await asked
    if (current.value !== mine) return true
    current.value = undefined
    // If the user is on another page, the result is reported when they return.
    const hasCome = standing === 'paid' && isFront.value
    if (hasCome) closePayment(kind, id)
    const isKnown = hasCome || standing === 'unpaid'
    const isBegun = standing !== 'none'
    const isOpen = isBegun && !isKnown
    const next = standing === 'open' ? left(id) : undefined
    held.value = isOpen ? (next ?? id) : left()
    if (!isOpen) isUnsure.value = held.value !== undefined
    if (standing === 'away' || !isFront.value) return isBegun

    if (isKnown) (hasCome ? paid : unpaid)?.(id)
    else if (isOpen && !isUnsure.value) {
      isUnsure.value = true
      unsure(id)
    }
    if (standing !== 'unknown') void askOn()
    return isBegun
  }
  async function askOn() {
    const id = held.value
    if (isFront.value && id !== undefined && !current.value) await follow(id, result.ask(id, isUnsure.value))
  }
  onShow(() => void askOn())

  /**
   * Checks whether an open payment has succeeded in the meantime: the one with this id or, without an id, any of the
   * same kind. If so, reports it to the page.
   */
  async function hasComeMeanwhile(id?: Id): Promise<boolean> {
    const open = openPayments(kind, id)
    const answers = await Promise.all(open.map(result.now))
    const come = open[answers.indexOf(true)]
    return come !== undefined && follow(come, Promise.resolve('paid'))
  }

  async function pay(what: Id | Make, isUnpaid = false): Promise<boolean> {
    const isMade = typeof what !== 'function'
    const made = isMade ? what : undefined
    if ((await hasComeMeanwhile(made)) || !isFront.value) return false
    const doubt = isUnpaid || openPayment(kind, made) === undefined ? undefined : payDoubt(kind)
    if (isMade && doubt && !(await ask(doubt))) return false
    const id = isMade ? what : await what(doubt)
    if (id === undefined || !isFront.value) return false
    isUnsure.value = false
    // If a second attempt fails, the first one may still have been paid, so the payment stays open.
    const wasOpen = openPayment(kind, id) !== undefined
    const mark = (isOpen: boolean) => (isOpen ? keepPayment(kind, id) : wasOpen || closePayment(kind, id))
    return follow(id, way(id, mark))
  }
  async function giveUp(id: Id, cancel: (doubt?: DialogOptions) => Promise<boolean>): Promise<boolean> {
    const isMine = String(current.value?.id ?? held.value) === String(id)
    if (isMine) current.value = held.value = undefined
    if (await hasComeMeanwhile(id)) return false
    const doubt = openPayment(kind, id) === undefined ? undefined : cancelDoubt
    // The question must not appear on top of another page.
    const isCancelled = (!doubt || isFront.value) && (await cancel(doubt))
    if (isCancelled) closePayment(kind, id)
    if (isMine && isCancelled) isUnsure.value = false
    if (isMine && !isCancelled) {
      held.value = id
      void askOn()
    }
    return isCancelled
  }
  async function alone(run: () => Promise<boolean>): Promise<boolean> {
    isBusy = true
    return run().finally(() => (isBusy = false))
  }

  return {
    held,
    isUnsure,
    isPaying,
    /**
     * Pays for an existing id, or for what a function creates once nothing stands in the way. Resolves to true if the
     * payment has started; otherwise the user has seen the reason. With `isUnpaid` the user has confirmed that they
     * haven't paid yet.
     */
    pay: async (...asked: Parameters<typeof pay>) => isBusy || isPaying.value || alone(() => pay(...asked)),
    /**
     * Cancels what would be paid. If it has been paid in the meantime, reports that instead and resolves to false.
     * While the user decides, no other result of the payment is reported; after the cancellation it isn't checked any
     * more. `cancel` receives the question to confirm if the user may have paid already.
     */
    giveUp: async (...asked: Parameters<typeof giveUp>) => !isBusy && alone(() => giveUp(...asked)),
  }
}
