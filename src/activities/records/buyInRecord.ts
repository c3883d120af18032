import { orderTypeOf } from '@/shop/orderTypes'
import { callAloud } from '@/kit/http'
import { openPage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { ActivityProduct } from '@/types/activities'
import { ActivityType } from '@/types/cart'
import { purchase_buy } from '@/types/endpoints'

interface Place {
  /** The bargain or the team. */
  aprId: Id
  merchantId?: Id
  shopId?: Id
  /** Off when the user has left the page meanwhile. */
  isFront: () => boolean
}

/** Buys one piece in a bargain or a team, which alone gives it its price; the checkout opens. False when it doesn't. */
export async function buyInRecord(
  type: typeof ActivityType.bargain | typeof ActivityType.team,
  { id, skuId, productId }: Pick<ActivityProduct, 'id' | 'skuId' | 'productId'>,
  { aprId, merchantId, shopId, isFront }: Place,
): Promise<boolean> {
  const store = { merchantId, shopId }
  const answer = await callAloud('POST', purchase_buy, {
    skuId,
    quantity: 1,
    productId,
    activityId: id,
    aprId,
    ...store,
  })
  if (!answer.ok || answer.data === undefined || !isFront()) return false
  openPage('product/subOrder/subOrder', {
    ids: String(answer.data),
    orderType: orderTypeOf[type],
    aprId,
    activityId: type === ActivityType.team ? id : undefined,
    ...store,
  })
  return true
}
