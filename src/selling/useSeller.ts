import { ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { supplier_get } from '@/types/endpoints'

/**
 * Checks whether the user is a seller. Only a successful response without a record means no; after a failed request,
 * the next tap retries.
 */
export function useSeller() {
  const { isActive } = usePage()
  const seller = useResource(() => call('GET', supplier_get))
  /** Whether `<SellerPrompt>` is open. It closes automatically once there is a seller record. */
  const isPromptOpen = ref(false)
  watch(
    () => seller.data,
    (is) => is && (isPromptOpen.value = false),
  )

  /**
   * Returns whether the user is a seller, and opens the prompt if not. With `isUserWaiting` false, network failures
   * show no message.
   */
  async function requireSeller(isUserWaiting = true): Promise<boolean> {
    if (seller.data || (await seller.load())) return true
    if (!isActive.value) return false
    if (seller.failureReason === 'none') isPromptOpen.value = true
    else if (seller.failureReason === 'no-response' && isUserWaiting) msg(NETWORK_ERROR)
    return false
  }
  return { seller, isPromptOpen, requireSeller }
}
