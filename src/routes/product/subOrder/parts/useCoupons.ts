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
 * The user's coupons for an order, and the selected ones. Activity prices can't be discounted: if an order has only
 * activity goods, the buyer can select only coupons that waive appraisal fees.
 */
export function useCoupons(
  lineIds: string,
  getAppraisalType: () => AppraisalType,
  hasOnlyActivityGoods: () => boolean,
) {
  const couponsResource = useResource(() => call('GET', coupons_for_lines, { ids: lineIds }), [])
  /** Stays unchanged if a later response contains no coupons. */
  const lastLoadedCoupons = shallowRef<Coupon[]>([])
  const couponList = computed(() =>
    hasOnlyActivityGoods() ? [] : lastLoadedCoupons.value.filter((it) => !waivesFees(it)),
  )
  const couponListFee = computed(() => lastLoadedCoupons.value.filter(waivesFees))
  const hasCoupons = computed(() => Boolean(couponsResource.data?.length))
  const { couponIndex, coupon } = useChosenCoupon(() => couponList.value)
  const selectedFeeCouponIds = ref<Id[]>([])
  /** Selected fee coupons that can still be used for these goods and the selected appraisal. */
  const couponFeeId = computed({
    get: () =>
      couponListFee.value.filter(
        (it) =>
          hasCoupons.value &&
          it.isUse &&
          selectedFeeCouponIds.value.includes(it.id) &&
          fitsAppraisal(it, getAppraisalType()),
      ),
    set: (coupons) => void (selectedFeeCouponIds.value = coupons.map(({ id }) => id)),
  })

  async function load() {
    if ((await couponsResource.load()) && couponsResource.data?.length) lastLoadedCoupons.value = couponsResource.data
  }

  return reactive({
    couponList,
    couponListFee,
    couponIndex,
    couponFeeId,
    hasCoupons,
    loadState: computed(() => couponsResource.loadState),
    coupon: computed(() => (hasCoupons.value ? coupon.value : undefined)),
    load,
  })
}
