import { ref, watch } from 'vue'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Current step of a multi-step form, starting at 0. Back navigation returns to the previous step before it closes the
 * page, so that users don't lose their input and photos by accident.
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
