import { reactive, ref } from 'vue'
import { call } from '@/kit/http'
import { useChosenCoupon } from '@/shop/useChosenCoupon'
import type { Coupon } from '@/types/coupon'
import { coupon_purchase } from '@/types/endpoints'

/** Coupon for the operator's fee. The coupon page writes the selected coupon into `exposedFields`. */
export function useCouponChoice() {
  const couponList = ref<Coupon[]>([])
  const { couponIndex, coupon } = useChosenCoupon(() => couponList.value)

  async function load() {
    const response = await call('GET', coupon_purchase)
    if (response.ok) couponList.value = response.data ?? []
  }
  return { exposedFields: { couponList, couponIndex }, choice: reactive({ coupon, load }) }
}
export type CouponChoice = ReturnType<typeof useCouponChoice>['choice']
