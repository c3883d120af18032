import { computed, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { useChosenCoupon } from '@/shop/useChosenCoupon'
import { fitsAppraisal, waivesFees } from '@/shop/coupons'
import type { Id } from '@/types/account'
import type { AppraisalType } from '@/types/checkout'
import type { Coupon } from '@/types/coupon'
import { coupons_for_lines } from '@/types/endpoints'

/**
 * The user's coupons for an order, and the selected ones. Activity prices can't be discounted: there, coupons apply
 * only to the appraisal.
 */
export function useCoupons(ids: string, appraisal: () => AppraisalType, isActivity: () => boolean) {
  const loadedCoupons = useResource(() => call('GET', coupons_for_lines, { ids }), [])
  /** The last response that contained any coupons. */
  const lastCoupons = shallowRef<Coupon[]>([])
  const couponList = computed(() => (isActivity() ? [] : lastCoupons.value.filter((it) => !waivesFees(it))))
  const couponListFee = computed(() => lastCoupons.value.filter(waivesFees))
  const hasCoupons = computed(() => Boolean(loadedCoupons.data?.length))
  const { couponIndex, coupon } = useChosenCoupon(() => couponList.value)
  const selectedFeeCouponIds = ref<Id[]>([])
  /** Excludes coupons that have been used elsewhere or don't fit the currently selected appraisal. */
  const couponFeeId = computed({
    get: () =>
      couponListFee.value.filter(
        (it) =>
          hasCoupons.value && it.isUse && selectedFeeCouponIds.value.includes(it.id) && fitsAppraisal(it, appraisal()),
      ),
    set: (coupons) => void (selectedFeeCouponIds.value = coupons.map(({ id }) => id)),
  })

  async function load() {
    if ((await loadedCoupons.load()) && loadedCoupons.data?.length) lastCoupons.value = loadedCoupons.data
  }

  return reactive({
    couponList,
    couponListFee,
    couponIndex,
    couponFeeId,
    hasCoupons,
    loadState: computed(() => loadedCoupons.loadState),
    coupon: computed(() => (hasCoupons.value ? coupon.value : undefined)),
    load,
  })
}
