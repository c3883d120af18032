import { activityTypes, type ActivityTypeInfo } from '@/activities/activityTypes'
import type { CartLine } from '@/types/cart'

/**
 * Returns the link to the detail page of a cart item. Team purchases and bargains have no page for the product alone.
 */
export function goodsLink({ activityType, activityProductId: acid, productId: id, merchantId }: CartLine) {
  if (!activityType) return { to: 'product/detail/detail', query: { id, merchantId } }
  const kind: ActivityTypeInfo | undefined = activityTypes[activityType]
  return kind && !kind.hasActivityRecords ? { to: kind.pageRoute, query: { acid, id, merchantId } } : undefined
}
