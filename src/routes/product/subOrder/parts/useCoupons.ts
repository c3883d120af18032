import { computed, reactive, ref, shallowRef } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { useChosenCoupon } from '@/shop/chosenCoupon'
import { fitsAppraisal, waivesFees } from '@/shop/coupons'
import type { Id } from '@/types/account'
import type { AppraisalType } from '@/types/checkout'
import type { Coupon } from '@/types/coupon'
import { coupons_for_lines } from '@/types/endpoints'

/** The user's coupons for some goods, and those chosen. The price of an activity is final: there only the appraisal can cost less. */
export function useCoupons(ids: string, appraisal: () => AppraisalType, isActivity: () => boolean) {
  const couponter = useAnswer(() => call('GET', coupons_for_lines, { ids }), [])
  /** The last answer that held any. */
  const known = shallowRef<Coupon[]>([])
  const couponList = computed(() => (isActivity() ? [] : known.value.filter((it) => !waivesFees(it))))
  const couponListFee = computed(() => known.value.filter(waivesFees))
  const isAnyLeft = computed(() => Boolean(couponter.data?.length))
  const { couponIndex, coupon } = useChosenCoupon(() => couponList.value)
  const chosenForFees = ref<Id[]>([])
  /** Without those that were used elsewhere, or that the appraisal chosen since then leaves nothing to waive. */
  const couponFeeId = computed({
    get: () =>
      couponListFee.value.filter(
        (it) => isAnyLeft.value && it.isUse && chosenForFees.value.includes(it.id) && fitsAppraisal(it, appraisal()),
      ),
    set: (coupons) => void (chosenForFees.value = coupons.map(({ id }) => id)),
  })

  async function load() {
    if ((await couponter.load()) && couponter.data?.length) known.value = couponter.data
  }

  return reactive({
    couponList,
    couponListFee,
    couponIndex,
    couponFeeId,
    isAnyLeft,
    waiting: computed(() => couponter.waiting),
    coupon: computed(() => (isAnyLeft.value ? coupon.value : undefined)),
    load,
  })
}
