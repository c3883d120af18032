import { shallowRef, watch } from 'vue'

/** Milliseconds before an unknown amount is shown as unknown. */
const DELAY_MS = 300

/** Prevents flicker while an amount is being recalculated: the previous value stays visible for a short time. */
export function useStableAmount(amount: () => number | undefined) {
  const displayed = shallowRef(amount())
  watch(amount, (current, _, onCleanup) => {
    if (current !== undefined) return void (displayed.value = current)
    const timer = setTimeout(() => (displayed.value = undefined), DELAY_MS)
    onCleanup(() => clearTimeout(timer))
  })
  return displayed
}
