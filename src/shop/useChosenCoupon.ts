import { computed, ref } from 'vue'
import type { Id } from '@/types/account'
import type { Coupon } from '@/types/coupon'

/**
 * The selected coupon of a purchase. The coupon picker selects by list index, but the ID is stored, because the list is
 * reloaded and may change. A coupon that can't be used anymore is ignored.
 */
export function useChosenCoupon(getCoupons: () => Coupon[]) {
  const chosenId = ref<Id>()
  const couponIndex = computed({
    get: () => getCoupons().findIndex(({ id }) => id === chosenId.value),
    set: (index) => void (chosenId.value = getCoupons()[index]?.id),
  })
  const coupon = computed(() => getCoupons().find(({ id, isUse }) => isUse && id === chosenId.value))
  return { couponIndex, coupon }
}
