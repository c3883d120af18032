import { shallowRef, watch } from 'vue'

/** Answers that come within this time make nothing blink. */
const SOON = 300

/** An amount that is unknown while its answer is on its way: the last one stays until the user would notice. */
export function steady(amount: () => number | undefined) {
  const shown = shallowRef(amount())
  watch(amount, (now, _, onCleanup) => {
    if (now !== undefined) return void (shown.value = now)
    const timer = setTimeout(() => (shown.value = undefined), SOON)
    onCleanup(() => clearTimeout(timer))
  })
  return shown
}
