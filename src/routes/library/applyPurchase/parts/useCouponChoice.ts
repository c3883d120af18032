import { reactive, ref } from 'vue'
import { call } from '@/kit/http'
import { useChosenCoupon } from '@/shop/useChosenCoupon'
import type { Coupon } from '@/types/coupon'
import { coupon_purchase } from '@/types/endpoints'

/** Coupon for the operator's fee. The coupon page writes the choice into `holder`. */
export function useCouponChoice() {
  const couponList = ref<Coupon[]>([])
  const { couponIndex, coupon: chosen } = useChosenCoupon(() => couponList.value)

  async function load() {
    const answer = await call('GET', coupon_purchase)
    if (answer.ok) couponList.value = answer.data ?? []
  }
  return { holder: { couponList, couponIndex }, choice: reactive({ chosen, load }) }
}
export type CouponChoice = ReturnType<typeof useCouponChoice>['choice']
