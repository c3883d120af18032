import { computed, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import type { GoodsQuery } from '@/shop/goodsPage/useGoodsPage'
import { ownSmallShop } from '@/shop/goodsPage/useStore'
import type { MaybeActivity } from '@/types/activities'
import type { ActivityType } from '@/types/cart'
import { activity_detail, activity_detail_new, product_detail } from '@/types/endpoints'
import { withCountdowns, type TimedActivity } from './timing'
import { activityTypes } from './activityTypes'

/** If the activity doesn't exist, the response is the code `NO_ACTIVITY` instead of an object. */
const parseActivity = (response?: MaybeActivity) =>
  typeof response === 'object' ? withCountdowns(response) : undefined

export function useActivityData(
  type: ActivityType,
  query: () => GoodsQuery,
  onLoad?: (activity: TimedActivity) => void,
) {
  const activityResource = useResource(async () => {
    const { acid: id, merchantId } = query()
    const fields = { id, merchantId, shopId: ownSmallShop()?.id }
    const response = activityTypes[type].hasActivityRecords
      ? await call('GET', activity_detail_new, { ...fields, type })
      : await call('GET', activity_detail, fields)
    return response.ok ? { ok: true, data: parseActivity(response.data) } : response
  })
  const product = useResource(() => call('GET', product_detail, { id: query().id }))
  /** The activity product. It stays visible if it is withdrawn while the page is open. */
  const act = computed<TimedActivity | undefined>((previous) => activityResource.data ?? previous)
  /** True if the last response was that the activity doesn't exist. */
  const isDeleted = ref(false)

  async function load() {
    const hasLoaded = await activityResource.load()
    isDeleted.value = activityResource.failureReason === 'none'
    if (!hasLoaded || !activityResource.data) return
    onLoad?.(activityResource.data)
    await product.load()
  }
  return { activityResource, product, act, isDeleted, load }
}
export type ActivityData = ReturnType<typeof useActivityData>
