import { ref, watch } from 'vue'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Returns the current step of a multi-step form, starting at 0. Back navigation leads to the previous step, and closes
 * the page only from the first one, so that users don't lose their input by accident.
 */
export function useSteps(stepCount: number) {
  const { page } = usePage()
  const step = ref(0)
  for (let index = 1; index < stepCount; index++)
    useLayer(
      () => step.value >= index,
      () => (step.value = index - 1),
    )
  watch(step, () => page.scrollContainer?.scrollTo({ top: 0 }), { flush: 'post' })
  return step
}
