import { activityTypes, type ActivityTypeInfo } from '@/activities/activityTypes'
import type { CartLine } from '@/types/cart'

/** Returns the link to the product or activity page of a cart item. Team and bargain items have no link. */
export function goodsLink({ activityType, activityProductId: acid, productId: id, merchantId }: CartLine) {
  if (!activityType) return { to: 'product/detail/detail', query: { id, merchantId } }
  const activityInfo: ActivityTypeInfo | undefined = activityTypes[activityType]
  return activityInfo && !activityInfo.hasActivityRecords
    ? { to: activityInfo.pageRoute, query: { acid, id, merchantId } }
    : undefined
}
