/** Paying from a page, from the tap until the page knows how it went. */
import { computed, ref, shallowRef } from 'vue'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT } from '@/types/payment'
import { closePayment, keepPayment, openPayment } from './openPayments'
import { balancePay, payOrder, paySuccess, rechargeSuccess, type OnResult } from './payment'
import type { IsPaid } from './paymentChecks'

/** How something is paid, and how its payment is asked for. Both tell whether asking (again) can bring a result. */
export interface Payable {
  pay: (id: Id, onResult: OnResult) => Promise<boolean>
  check: (id: Id, onResult: OnResult, isQuiet: boolean) => Promise<boolean>
  /** Under this name the device remembers a payment until its result is known: a reload doesn't lose it. */
  keptAs?: string
}
export const orders: Payable = { pay: payOrder, check: paySuccess }
export const recharges: Payable = {
  pay: (id, onResult) => balancePay(id, MEMBER_PAYMENT, 0, onResult),
  check: rechargeSuccess,
  keptAs: 'recharge',
}

export interface Outcomes {
  paid: (id: Id) => void
  /** Nobody has paid: the server has refused the payment, or the payment sheet was closed. */
  unpaid?: (id: Id) => void
  /** Nobody knows. A page that stays hears of it later. */
  unsure?: (id: Id) => void
}

const warn = () => void msg('支付结果确认中，请勿重复支付')

/**
 * Each payment comes to one end, however the user got there: by the payment itself, or by asking when the page shows again
 * after a visit to the cashier. While nobody knows it, the page in front goes on asking. `opened` is a payment that
 * another page, or this one before a reload, has left in that state.
 */
export function usePayment(
  { pay, check, keptAs }: Payable,
  { paid, unpaid, unsure = warn }: Outcomes,
  opened = keptAs === undefined ? undefined : openPayment(keptAs),
) {
  const { isFront } = usePage()
  /** The server has accepted its payment, and has not told the result yet. Paying it again is safe. */
  const held = ref(opened)
  const isUnsure = ref(opened !== undefined)
  /** What is under way. A payment takes the place of a question, whose answer doesn't count any more. */
  const current = shallowRef<{ id: Id }>()
  const isPaying = computed(() => current.value !== undefined && !isUnsure.value)

  /** Tells whether the payment has begun. */
  async function run(id: Id, how: Payable['pay']): Promise<boolean> {
    const mine = { id }
    current.value = mine
    const results: IsPaid[] = []
    const isOpen = await how(id, (isSuccess) => void results.push(isSuccess))
    if (current.value !== mine) return true
    current.value = undefined

    const [isSuccess] = results
    const isBegun = isOpen || results.length > 0
    held.value = isBegun && isSuccess === undefined ? id : undefined
    if (keptAs && held.value === undefined) closePayment(keptAs, id)
    if (isSuccess !== undefined) {
      isUnsure.value = false
      ;(isSuccess ? paid : unpaid)?.(id)
    } else if (results.length > 0) {
      const isNew = !isUnsure.value
      isUnsure.value = true
      if (isNew) unsure(id)
      if (isOpen && isFront.value) void ask()
    }
    return isBegun
  }
  async function ask() {
    const id = held.value
    if (id !== undefined && !current.value) await run(id, (_, onResult) => check(id, onResult, isUnsure.value))
  }
  onShow(() => void ask())

  return {
    held,
    isUnsure,
    isPaying,
    /** Tells whether the payment has begun; if not, the user knows why. */
    async pay(id: Id): Promise<boolean> {
      if (isPaying.value) return true
      isUnsure.value = false
      if (keptAs) keepPayment(keptAs, id)
      return run(id, pay)
    },
    /** Cancels what would be paid. Meanwhile nobody is led away by its payment, and once it is cancelled nobody asks for it. */
    async giveUp(id: Id, cancel: () => Promise<boolean>): Promise<boolean> {
      const isMine = String(current.value?.id ?? held.value) === String(id)
      if (isMine) current.value = held.value = undefined
      const isCancelled = await cancel()
      if (isMine && isCancelled) isUnsure.value = false
      if (isMine && !isCancelled) {
        held.value = id
        void ask()
      }
      return isCancelled
    },
  }
}
