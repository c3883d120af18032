/** How requests and links name a store. Of a small shop both are named, the shop and the store that carries it. */
import type { Id } from '@/types/account'
import { StoreType, type Merchant } from '@/types/shop'

export interface StoreIds {
  merchantId?: Id
  shopId?: Id
}

/** An earlier version of the app may have kept the type as text. */
export const isSmallShop = (store?: Pick<Merchant, 'type'>) => Number(store?.type) === StoreType.smallShop

export function storeIds(store?: Pick<Merchant, 'id' | 'type' | 'merchantDTO'>): StoreIds {
  return isSmallShop(store) ? { merchantId: store?.merchantDTO?.id, shopId: store?.id } : { merchantId: store?.id }
}

/**
 * Through which store somebody buys. Where there is one store for all, only the link knows of the small shop in it, whose
 * owner earns by the purchase.
 */
export const purchaseStore = (store: Parameters<typeof storeIds>[0], link: StoreIds): StoreIds =>
  link.shopId && (!store || String(store.id) === String(link.merchantId))
    ? { merchantId: link.merchantId, shopId: link.shopId }
    : storeIds(store)

/** The store of a page for its links to products and lists. Without a store there is no small shop in it either. */
export const storeLink = ({ merchantId, shopId }: StoreIds): StoreIds =>
  merchantId ? { merchantId, ...(shopId && { shopId }) } : {}
