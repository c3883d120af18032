/** Store parameters of requests and links. A small shop needs two ids: its own and that of its parent store. */
import type { Id } from '@/types/account'
import { StoreType, type Merchant } from '@/types/shop'

export interface StoreIds {
  merchantId?: Id
  shopId?: Id
}

/** Earlier versions of the app stored the type as text. */
export const isSmallShop = (store?: Pick<Merchant, 'type'>) => Number(store?.type) === StoreType.smallShop

export function storeIds(store?: Pick<Merchant, 'id' | 'type' | 'merchantDTO'>): StoreIds {
  return isSmallShop(store) ? { merchantId: store?.merchantDTO?.id, shopId: store?.id } : { merchantId: store?.id }
}

/**
 * Returns the store parameters for a purchase. If the current store is the parent store of the linked small shop, or
 * there is no current store, the small shop comes from the link, so that its owner earns the commission.
 */
export const purchaseStoreIds = (store: Parameters<typeof storeIds>[0], link: StoreIds): StoreIds =>
  link.shopId && (!store || String(store.id) === String(link.merchantId))
    ? { merchantId: link.merchantId, shopId: link.shopId }
    : storeIds(store)

/** Returns the store parameters for links to products and lists. Without a store, the small shop is left out too. */
export const storeLinkQuery = ({ merchantId, shopId }: StoreIds): StoreIds =>
  merchantId ? { merchantId, ...(shopId && { shopId }) } : {}
