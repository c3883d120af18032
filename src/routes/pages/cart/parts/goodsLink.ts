import { kinds, type Kind } from '@/activities/kinds'
import type { CartLine } from '@/types/cart'

/** The page of goods in the cart. Team purchases and bargains have none for the goods alone. */
export function goodsLink({ activityType, activityProductId: acid, productId: id, merchantId }: CartLine) {
  if (!activityType) return { to: 'product/detail/detail', query: { id, merchantId } }
  const kind: Kind | undefined = kinds[activityType]
  return kind && !kind.hasRecords ? { to: kind.detail, query: { acid, id, merchantId } } : undefined
}
