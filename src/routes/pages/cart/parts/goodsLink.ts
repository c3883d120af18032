import { kinds, type Kind } from '@/activities/kinds'
import type { CartLine } from '@/types/cart'

/**
 * Returns the link to the detail page of a cart item. Team purchases and bargains have no page for the product alone.
 */
export function goodsLink({ activityType, activityProductId: acid, productId: id, merchantId }: CartLine) {
  if (!activityType) return { to: 'product/detail/detail', query: { id, merchantId } }
  const kind: Kind | undefined = kinds[activityType]
  return kind && !kind.hasRecords ? { to: kind.pageRoute, query: { acid, id, merchantId } } : undefined
}
