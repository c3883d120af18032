import { computed, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { recharge_rules } from '@/types/endpoints'
import type { Recharge, RechargeRule } from '@/types/wallet'
import { toCents, isAmount, hasPartialCents } from '@/utils/money'

/** Recharge amount: either one of the offers, which may include a bonus, or a custom amount. */
export function useRechargeAmount() {
  /** Stays unchanged if a later response fails or contains no offers. */
  const offers = shallowRef<RechargeRule[]>([])
  const offersResource = useResource(() => call('GET', recharge_rules), [])
  /** Content of the amount field, in yuan. */
  const amount = ref('')
  /** Undefined for a custom amount. */
  const selectedOfferId = ref<Id>()

  function selectOffer(offer: RechargeRule) {
    selectedOfferId.value = offer.id
    amount.value = String(offer.rechargeAmount)
  }
  /**
   * Reloads the offers. The selected offer stays selected with its current amount; if it is gone, the amount becomes a
   * custom one.
   */
  async function load() {
    if (!(await offersResource.load()) || !offersResource.data?.length) return
    offers.value = offersResource.data
    if (selectedOfferId.value === undefined) return
    const currentOffer = offers.value.find((it) => it.id === selectedOfferId.value)
    if (currentOffer) selectOffer(currentOffer)
    else selectedOfferId.value = undefined
  }

  return {
    offers,
    offersResource,
    amount,
    selectedOfferId,
    selectOffer,
    load,
    /** An amount entered in the field is a custom one, without bonus. */
    deselectOffer: () => (selectedOfferId.value = undefined),
    selectFirstOffer: () => offers.value[0] && selectOffer(offers.value[0]),
    amountProblem: computed(() => {
      if (!isAmount(amount.value) || !(Number(amount.value) > 0)) return '输入的充值金额需大于0'
      return hasPartialCents(amount.value) || toCents(amount.value) < 1 ? '充值金额最多两位小数' : undefined
    }),
    rechargeFields: computed<Recharge>(() =>
      selectedOfferId.value === undefined ? { money: amount.value } : { rulesId: selectedOfferId.value },
    ),
  }
}
