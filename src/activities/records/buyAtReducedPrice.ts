import { orderTypeByActivity } from '@/shop/orderTypes'
import { callOrNotify } from '@/kit/http'
import { openPage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { ActivityProduct } from '@/types/activities'
import { ActivityType } from '@/types/cart'
import { purchase_buy } from '@/types/endpoints'

interface PurchaseContext {
  /** Id of the bargain or team. */
  aprId: Id
  merchantId?: Id
  shopId?: Id
  /** Whether the page is still active when the response arrives. */
  isActive: () => boolean
}

/**
 * Buys one unit at the price of a bargain or team and opens the checkout. Returns false if the checkout wasn't opened.
 */
export async function buyAtReducedPrice(
  type: typeof ActivityType.bargain | typeof ActivityType.team,
  { id, skuId, productId }: Pick<ActivityProduct, 'id' | 'skuId' | 'productId'>,
  { aprId, merchantId, shopId, isActive }: PurchaseContext,
): Promise<boolean> {
  const store = { merchantId, shopId }
  const response = await callOrNotify('POST', purchase_buy, {
    skuId,
    quantity: 1,
    productId,
    activityId: id,
    aprId,
    ...store,
  })
  if (!response.ok || response.data === undefined || !isActive()) return false
  openPage('product/subOrder/subOrder', {
    ids: String(response.data),
    orderType: orderTypeByActivity[type],
    aprId,
    activityId: type === ActivityType.team ? id : undefined,
    ...store,
  })
  return true
}
