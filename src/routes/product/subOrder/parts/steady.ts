import { shallowRef, watch } from 'vue'

/** Milliseconds before an unknown amount is shown as unknown. */
const SOON = 300

/** Prevents flicker while an amount is being recalculated: the previous value stays visible for a short time. */
export function steady(amount: () => number | undefined) {
  const shown = shallowRef(amount())
  watch(amount, (now, _, onCleanup) => {
    if (now !== undefined) return void (shown.value = now)
    const timer = setTimeout(() => (shown.value = undefined), SOON)
    onCleanup(() => clearTimeout(timer))
  })
  return shown
}
