import { computed, reactive, ref, shallowRef } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { fitsAppraisal, waivesFees } from '@/shop/coupons'
import type { Id } from '@/types/account'
import type { AppraisalType } from '@/types/checkout'
import type { Coupon } from '@/types/coupon'
import { coupons_for_lines } from '@/types/endpoints'

/**
 * The user's coupons for some goods, and those chosen. The chooser names the one for the goods by its place in the list;
 * it is kept by its id, as the list is asked for again and may change. The price of an activity is final: there only the
 * appraisal can cost less.
 */
export function useCoupons(ids: string, appraisal: () => AppraisalType, isActivity: () => boolean) {
  const couponter = useAnswer(() => call('GET', coupons_for_lines, { ids }), [])
  /** The last answer that held any. */
  const known = shallowRef<Coupon[]>([])
  const couponList = computed(() => (isActivity() ? [] : known.value.filter((it) => !waivesFees(it))))
  const couponListFee = computed(() => known.value.filter(waivesFees))
  const chosen = ref<Id>()
  const chosenForFees = ref<Id[]>([])

  const couponIndex = computed({
    get: () => couponList.value.findIndex(({ id }) => id === chosen.value),
    set: (index) => void (chosen.value = couponList.value[index]?.id),
  })
  const isAnyLeft = computed(() => Boolean(couponter.data?.length))
  /** What was chosen may have been used or have run out meanwhile. */
  const canUse = ({ isUse }: Coupon) => isAnyLeft.value && Boolean(isUse)
  /** Without those that the appraisal chosen since then leaves nothing to waive. */
  const couponFeeId = computed({
    get: () =>
      couponListFee.value.filter(
        (it) => chosenForFees.value.includes(it.id) && canUse(it) && fitsAppraisal(it, appraisal()),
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
    coupon: computed(() => couponList.value.find((it) => it.id === chosen.value && canUse(it))),
    load,
  })
}
