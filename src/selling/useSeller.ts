import { ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { supplier_get } from '@/types/endpoints'

/** Checks whether the user is a seller, and guides other users to the registration with `<SellerPrompt>`. */
export function useSeller() {
  const { isActive } = usePage()
  const seller = useResource(() => call('GET', supplier_get))
  const isPromptOpen = ref(false)
  watch(
    () => seller.data,
    (sellerRecord) => {
      if (sellerRecord) isPromptOpen.value = false
    },
  )

  /**
   * Returns true if the user is known to be a seller. Opens the prompt if the server has no seller record of the user,
   * but not after a failed request: the next call then tries again.
   */
  async function requireSeller({ showsNetworkErrors = true } = {}): Promise<boolean> {
    if (seller.data || (await seller.load())) return true
    if (!isActive.value) return false
    const hasNoRecord = seller.failureReason === 'none'
    if (hasNoRecord) isPromptOpen.value = true
    else if (seller.failureReason === 'no-response' && showsNetworkErrors) msg(NETWORK_ERROR)
    return false
  }
  return { seller, isPromptOpen, requireSeller }
}
