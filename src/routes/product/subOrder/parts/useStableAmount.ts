import { shallowRef, watch } from 'vue'

const DELAY_MS = 300

/** Prevents flicker while an amount is being recalculated: the previous one stays visible for a short time. */
export function useStableAmount(getAmount: () => number | undefined) {
  const displayedAmount = shallowRef(getAmount())
  watch(getAmount, (amount, _, onCleanup) => {
    if (amount !== undefined) return void (displayedAmount.value = amount)
    const timer = setTimeout(() => (displayedAmount.value = undefined), DELAY_MS)
    onCleanup(() => clearTimeout(timer))
  })
  return displayedAmount
}
