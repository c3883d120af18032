import { computed, ref } from 'vue'
import type { Id } from '@/types/account'
import type { Coupon } from '@/types/coupon'

/**
 * The coupon that was chosen for some goods. The chooser names it by its place in the list; it is kept by its id, as the
 * list is asked for again and may change. One that was used elsewhere, or has run out, counts no longer.
 */
export function useChosenCoupon(list: () => Coupon[]) {
  const chosen = ref<Id>()
  const couponIndex = computed({
    get: () => list().findIndex(({ id }) => id === chosen.value),
    set: (index) => void (chosen.value = list()[index]?.id),
  })
  const coupon = computed(() => list().find(({ id, isUse }) => isUse && id === chosen.value))
  return { couponIndex, coupon }
}
