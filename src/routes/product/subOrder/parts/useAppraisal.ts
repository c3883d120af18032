import { computed, reactive, ref } from 'vue'
import { msg } from '@/kit/notices'
import type { CartLine } from '@/types/cart'
import { AppraisalType } from '@/types/checkout'
import { isFlagOn } from '@/utils/config'

/** Appraisal of records on their way to the buyer: for defects, for authenticity, or both. */
export function useAppraisal(lines: () => CartLine[]) {
  const isAuth = ref(false)
  const checked = ref<AppraisalType[]>([])
  const isAppraisal = computed(() =>
    checked.value.length > 1 ? AppraisalType.both : (checked.value[0] ?? AppraisalType.none),
  )

  function switchOff() {
    isAuth.value = false
    checked.value = []
  }
  /** Returns false after an error message if no appraisal is possible. */
  function switchOn(): boolean {
    if (!isFlagOn('is_open_authentication_service')) return msg('暂未开放')
    const isPresale = lines().length > 1 && lines().some((it) => it.estimatedDeliveryTime)
    if (isPresale) return msg('预售商品不支持与鉴定产品同步下单，请单独购买鉴定商品')
    isAuth.value = true
    return true
  }
  function chooseType(type: AppraisalType) {
    checked.value = checked.value.includes(type) ? checked.value.filter((it) => it !== type) : [...checked.value, type]
  }

  return reactive({ isAuth, checked, isAppraisal, switchOn, switchOff, chooseType })
}
