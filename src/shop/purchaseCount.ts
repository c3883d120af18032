import { computed, onMounted } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { purchase_count } from '@/types/endpoints'

/** Number of lines in the shop cart (1) or in the exchange list of the points shop (2). */
export function usePurchaseCount(purchaseType: 1 | 2) {
  const answer = useAnswer(() => call('GET', purchase_count, { purchaseType }))
  onMounted(answer.load)
  return { count: computed(() => answer.data ?? 0), getCount: answer.load }
}
