import { ref, watch } from 'vue'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * The step of a form that has several, from 0. The back key and the arrow lead a step back before they close the page:
 * nobody should lose with them what they have filled in and photographed.
 */
export function useSteps(count: number) {
  const { page } = usePage()
  const step = ref(0)
  for (let at = 1; at < count; at++)
    useLayer(
      () => step.value >= at,
      () => (step.value = at - 1),
    )
  watch(step, () => page.box?.scrollTo({ top: 0 }), { flush: 'post' })
  return step
}
