import { computed, onMounted } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { CartType } from '@/types/cart'
import { purchase_count } from '@/types/endpoints'

/** Number of lines in the shop cart or in the exchange list of the points shop. */
export function usePurchaseCount(purchaseType: (typeof CartType)[keyof typeof CartType]) {
  const cartCount = useResource(() => call('GET', purchase_count, { purchaseType }))
  onMounted(cartCount.load)
  return { count: computed(() => cartCount.data ?? 0), getCount: cartCount.load }
}
