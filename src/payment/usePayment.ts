/**
 * Paying from a page, from the tap until the page knows how it went.
 *
 * Whoever reads that a payment has failed pays once more, so "no" is only said where nobody can have paid. As long as a
 * payment is open, its page goes on asking for the result, and nobody pays for the same again, or cancels it, without a
 * question.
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

/** Something that can be paid, and how its payment is asked for. */
export interface Payable {
  kind: PaidKind
  pay: Way
  result: Result
  /**
   * A payment that another page has left open, or this one before a reload: the page goes on with it. Of several each has its
   * turn, so it gets the one that was asked for last.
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
  /** Nobody has paid: the server has refused the payment, or the payment sheet was closed. */
  unpaid?: (id: Id) => void
  /** Nobody knows. A page that stays hears of it later. */
  unsure?: (id: Id) => void
}

/** Makes what is to be paid. Where somebody may have paid already it gets the question that it has to ask first. */
type Make = (doubt?: DialogOptions) => Promise<Id | undefined>

const warn = () => void msg('支付结果确认中，请勿重复支付')

/**
 * Each payment comes to one end, however the user got there: by the payment itself, or by asking when the page shows again
 * after a visit to the cashier.
 */
export function usePayment({ kind, pay: way, result, left = () => undefined }: Payable, outcomes: Outcomes) {
  const { paid, unpaid, unsure = warn } = outcomes
  const { isFront } = usePage()
  /** An open payment of this page. */
  const held = ref(left())
  /** The user has read that its result isn't known yet. */
  const isUnsure = ref(held.value !== undefined)
  /** The payment under way, or the question how one stands. A newer one takes its place, and its answer no longer counts. */
  const current = shallowRef<{ id: Id }>()
  const isPaying = computed(() => current.value !== undefined && !isUnsure.value)
  /** A tap on a button of this payment is being dealt with. Until then further ones do nothing. */
  let isBusy = false

  /** Goes on with how a payment stands. Tells whether it has begun. */
  async function follow(id: Id, asked: Promise<Standing>): Promise<boolean> {
    const mine = { id }
    current.value = mine
    const standing = await asked
    if (current.value !== mine) return true
    current.value = undefined
    // Users who are on another page by now are told when they come back.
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

  /** Whether an open payment has come by now: of this one, or any of its kind. If so, the page goes on with that. */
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
    // When a second try fails, the first may still have been paid.
    const wasOpen = openPayment(kind, id) !== undefined
    const mark = (isOpen: boolean) => (isOpen ? keepPayment(kind, id) : wasOpen || closePayment(kind, id))
    return follow(id, way(id, mark))
  }
  async function giveUp(id: Id, cancel: (doubt?: DialogOptions) => Promise<boolean>): Promise<boolean> {
    const isMine = String(current.value?.id ?? held.value) === String(id)
    if (isMine) current.value = held.value = undefined
    if (await hasComeMeanwhile(id)) return false
    const doubt = openPayment(kind, id) === undefined ? undefined : cancelDoubt
    // Nobody is asked about it over another page.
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
     * Pays for what there is, or for what a function makes once nothing stands in the way. Tells whether the payment has
     * begun; if not, the user knows why. `isUnpaid`: they have said that they haven't paid yet.
     */
    pay: async (...asked: Parameters<typeof pay>) => isBusy || isPaying.value || alone(() => pay(...asked)),
    /**
     * Cancels what would be paid. Meanwhile nobody is led away by its payment, and once it is cancelled nobody asks for it.
     * `cancel` gets the question that it has to ask where somebody may have paid.
     */
    giveUp: async (...asked: Parameters<typeof giveUp>) => !isBusy && alone(() => giveUp(...asked)),
  }
}
