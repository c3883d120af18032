import { computed, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { ownSmallShop } from '@/shop/goodsPage/useStore'
import type { MaybeActivity } from '@/types/activities'
import type { ActivityType } from '@/types/cart'
import { activity_detail, activity_detail_new, product_detail } from '@/types/endpoints'
import { withCountdowns, type TimedActivity } from './timing'
import { kinds } from './kinds'

/** If the activity doesn't exist, the response is a number instead of an object. */
const parseActivity = (answer?: MaybeActivity) => (typeof answer === 'object' ? withCountdowns(answer) : undefined)

export function useActivityData(
  type: ActivityType,
  query: () => GoodsQuery,
  onLoad?: (activity: TimedActivity) => void,
) {
  const answer = useResource(async () => {
    const { acid: id, merchantId } = query()
    const fields = { id, merchantId, shopId: ownSmallShop()?.id }
    const outcome = kinds[type].hasRecords
      ? await call('GET', activity_detail_new, { ...fields, type })
      : await call('GET', activity_detail, fields)
    return outcome.ok ? { ok: true, data: parseActivity(outcome.data) } : outcome
  })
  const product = useResource(() => call('GET', product_detail, { id: query().id }))
  /** An activity that is withdrawn while the page is open stays visible. */
  const act = computed<TimedActivity | undefined>((previous) => answer.data ?? previous)
  const isGone = ref(false)

  async function load() {
    const hasLoaded = await answer.load()
    isGone.value = answer.failureReason === 'none'
    if (!hasLoaded || !answer.data) return
    onLoad?.(answer.data)
    await product.load()
  }
  return { answer, product, act, isGone, load }
}
export type ActivityData = ReturnType<typeof useActivityData>
