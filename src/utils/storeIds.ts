/** Store parameters of requests and links. A small shop needs two ids: its own and that of its parent store. */
import type { Id } from '@/types/account'
import { StoreType, type Merchant } from '@/types/shop'

export interface StoreIds {
  merchantId?: Id
  /** Id of a small shop. */
  shopId?: Id
}

/** Converts the type because earlier versions of the app stored it as text. */
export const isSmallShop = (store?: Pick<Merchant, 'type'>) => Number(store?.type) === StoreType.smallShop

export function storeIds(store?: Pick<Merchant, 'id' | 'type' | 'merchantDTO'>): StoreIds {
  return isSmallShop(store) ? { merchantId: store?.merchantDTO?.id, shopId: store?.id } : { merchantId: store?.id }
}

/**
 * Returns the store parameters for a purchase. Uses the small shop of the link, so that its owner earns the commission,
 * unless the user has changed to a store to which it doesn't belong.
 */
export function purchaseStoreIds(currentStore: Parameters<typeof storeIds>[0], link: StoreIds): StoreIds {
  const isStoreOfLink = !currentStore || String(currentStore.id) === String(link.merchantId)
  if (link.shopId && isStoreOfLink) return { merchantId: link.merchantId, shopId: link.shopId }
  return storeIds(currentStore)
}

/** Returns the store parameters for links within the app. Without a store, the small shop is left out too. */
export const storeLinkQuery = ({ merchantId, shopId }: StoreIds): StoreIds =>
  merchantId ? { merchantId, ...(shopId && { shopId }) } : {}
