import { ref, watch } from 'vue'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Returns the current step of a form, starting at 0. Back navigation leads to the previous step before it closes the
 * page.
 */
export function useSteps(stepCount: number) {
  const { page } = usePage()
  const step = ref(0)
  // Each step after the first one is a layer, which back navigation closes.
  for (let index = 1; index < stepCount; index++)
    useLayer(
      () => step.value >= index,
      () => (step.value = index - 1),
    )
  watch(step, () => page.scrollContainer?.scrollTo({ top: 0 }), { flush: 'post' })
  return step
}
