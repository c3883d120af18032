import { reactive, ref } from 'vue'
import { call } from '@/kit/http'
import { useChosenCoupon } from '@/shop/useChosenCoupon'
import type { Coupon } from '@/types/coupon'
import { coupon_purchase } from '@/types/endpoints'

/**
 * Coupon that covers the operator's fee for a purchase request. The coupon page lists `couponList` and writes the index
 * of the selected coupon into `couponIndex`.
 */
export function useFeeCoupon() {
  const couponList = ref<Coupon[]>([])
  const { couponIndex, coupon } = useChosenCoupon(() => couponList.value)

  async function load() {
    const response = await call('GET', coupon_purchase)
    if (response.ok) couponList.value = response.data ?? []
  }
  return { exposedFields: { couponList, couponIndex }, feeCoupon: reactive({ coupon, load }) }
}
export type FeeCoupon = ReturnType<typeof useFeeCoupon>['feeCoupon']
