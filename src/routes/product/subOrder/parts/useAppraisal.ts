import { computed, reactive, ref } from 'vue'
import { msg } from '@/kit/toasts'
import type { CartLine } from '@/types/cart'
import { AppraisalType } from '@/types/checkout'
import { isFlagOn } from '@/utils/config'

/** Appraisal of records on their way to the buyer: for defects, for authenticity, or both. */
export function useAppraisal(lines: () => CartLine[]) {
  /** Whether the buyer has switched on the appraisal. */
  const isAuth = ref(false)
  const selectedTypes = ref<AppraisalType[]>([])
  /** Code of the selected appraisals. */
  const isAppraisal = computed(() =>
    selectedTypes.value.length > 1 ? AppraisalType.both : (selectedTypes.value[0] ?? AppraisalType.none),
  )

  function switchOff() {
    isAuth.value = false
    selectedTypes.value = []
  }
  /** Switches the appraisal on or, if none is possible, shows the reason. */
  function switchOn() {
    if (!isFlagOn('is_open_authentication_service')) return void msg('暂未开放')
    const combinesPresale = lines().length > 1 && lines().some((it) => it.estimatedDeliveryTime)
    if (combinesPresale) return void msg('预售商品不支持与鉴定产品同步下单，请单独购买鉴定商品')
    isAuth.value = true
  }
  function chooseType(tappedType: AppraisalType) {
    selectedTypes.value = selectedTypes.value.includes(tappedType)
      ? selectedTypes.value.filter((it) => it !== tappedType)
      : [...selectedTypes.value, tappedType]
  }

  return reactive({ isAuth, selectedTypes, isAppraisal, switchOn, switchOff, chooseType })
}
