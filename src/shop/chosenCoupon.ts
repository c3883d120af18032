import { computed, ref } from 'vue'
import type { Id } from '@/types/account'
import type { Coupon } from '@/types/coupon'

/**
 * The selected coupon of a purchase. The chooser selects by list index, but the ID is stored, because the list is
 * reloaded and may change. A coupon that can't be used anymore is ignored.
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
