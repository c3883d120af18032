import { ref, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { supplier_get } from '@/types/endpoints'

/** Whether the user sells already. Only an answer that holds no record says no: while none has come, a tap asks again. */
export function useSeller() {
  const { isFront } = usePage()
  const seller = useAnswer(() => call('GET', supplier_get))
  /** `<SellerPrompt>` is open. It closes by itself once there is a record. */
  const isPrompted = ref(false)
  watch(
    () => seller.data,
    (is) => is && (isPrompted.value = false),
  )

  /** Leads on who isn't one yet; a lost answer is told only to who waits for it. */
  async function mustSell(isWaiting = true): Promise<boolean> {
    if (seller.data || (await seller.load())) return true
    if (!isFront.value) return false
    if (seller.missing === 'none') isPrompted.value = true
    else if (seller.missing === 'no-answer' && isWaiting) msg(BAD_LINE)
    return false
  }
  return { seller, isPrompted, mustSell }
}
