/** Paying an order from a page, from the tap to the page that tells how it went. */
import { ref } from 'vue'
import { onShow } from '@/kit/lifecycle'
import { redirectTab } from '@/kit/pages'
import type { Id } from '@/types/account'
import { payOrder, paySuccess } from '@/utils/payment'

/**
 * Each payment reports one result, however the user got there: by the start itself, or by the check when the page shows
 * again after a visit to the cashier.
 */
export function useOrderPayment(onResult: (isSuccess: boolean, orderId: Id) => void) {
  /** The order whose payment was started and has no result yet. Paying it again is safe, creating a second order is not. */
  const held = ref<Id>()
  let asking = false

  async function ask(how: typeof payOrder) {
    const id = held.value
    if (id === undefined || asking) return
    asking = true
    await how(id, (isSuccess) => {
      held.value = undefined
      onResult(isSuccess, id)
    })
    asking = false
  }

  onShow(() => void ask(paySuccess))

  return {
    held,
    async pay(orderId: Id) {
      if (asking) return
      held.value = orderId
      await ask(payOrder)
    },
  }
}

const RESULT = 'product/pay/pay'

/** Replaces the page that paid. An order with prescription medicine leads on to the consultation. */
export const showPaid = (prescriptionOrder?: Id) =>
  redirectTab(RESULT, {
    isSuccess: true,
    ...(prescriptionOrder !== undefined && { orderId: prescriptionOrder, isRx: 1 }),
  })

/** Replaces the page that paid, with what is left to pay and another try. */
export const showUnpaid = (id: Id, money: string) => redirectTab(RESULT, { money, id })
