import { ActivityType, type CartLine } from '@/types/cart'

const activityPages: Partial<Record<number, string>> = {
  [ActivityType.communityGroup]: 'product/groupDetail/groupDetail',
  [ActivityType.flashSale]: 'activity/seckillDetails/seckillDetails',
  [ActivityType.newCustomer]: 'activity/newbornDetails/newbornDetails',
}

/** The page of goods in the cart. Team purchases and bargains have none for the goods alone. */
export function goodsLink({ activityType, activityProductId: acid, productId: id, merchantId }: CartLine) {
  if (!activityType) return { to: 'product/detail/detail', query: { id, merchantId } }
  const to = activityPages[activityType]
  return to ? { to, query: { acid, id, merchantId } } : undefined
}
