import { computed, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { Id } from '@/types/account'
import { recharge_rules } from '@/types/endpoints'
import type { Recharge, RechargeRule } from '@/types/wallet'
import { cents, isAmount, hasPartialCents } from '@/utils/money'

/** Recharge amount: either one of the offers, which may include a bonus, or a custom amount. */
export function useAmount() {
  const rules = shallowRef<RechargeRule[]>([])
  const offers = useResource(() => call('GET', recharge_rules), [])
  /** Content of the amount field, in yuan. */
  const pay = ref('')
  /** Selected offer; absent for a custom amount. */
  const id = ref<Id>()

  function choose(rule: RechargeRule) {
    id.value = rule.id
    pay.value = String(rule.rechargeAmount)
  }
  /**
   * Reloads the offers. The selected offer stays selected with its current amount; if it is gone, the amount becomes a
   * custom one.
   */
  async function load() {
    if (!(await offers.load()) || !offers.data?.length) return
    rules.value = offers.data
    if (id.value === undefined) return
    const chosen = rules.value.find((it) => it.id === id.value)
    if (chosen) choose(chosen)
    else id.value = undefined
  }

  return {
    rules,
    offers,
    pay,
    id,
    choose,
    load,
    /** Deselects the offer: an amount entered in the field is a custom one, without bonus. */
    deselectOffer: () => (id.value = undefined),
    reset: () => rules.value[0] && choose(rules.value[0]),
    fault: computed(() => {
      if (!isAmount(pay.value) || !(Number(pay.value) > 0)) return '输入的充值金额需大于0'
      return hasPartialCents(pay.value) || cents(pay.value) < 1 ? '充值金额最多两位小数' : undefined
    }),
    request: computed<Recharge>(() => (id.value === undefined ? { money: pay.value } : { rulesId: id.value })),
  }
}
