import { getStorage } from '@/kit/storage'
import { storeIds, storeLink } from '@/utils/storeIds'

/**
 * Store parameters for the requests and links of the category page, if stores have their own prices. The default store
 * uses the shop's prices, so its id is only sent with the request for categories.
 */
export function storeScope(hasOwnPrices: boolean) {
  const store = (hasOwnPrices && getStorage('MERCHANT')) || undefined
  const shop = (hasOwnPrices && getStorage('smallShop')) || undefined
  const ownPriceStoreId = store?.isDefault === 1 ? undefined : store?.id
  const parentStoreId = shop?.merchantDTO?.id
  return {
    categories: parentStoreId ?? store?.id,
    treeStoreId: parentStoreId ?? ownPriceStoreId,
    products: ownPriceStoreId,
    detailQuery: storeLink(shop ? storeIds(shop) : { merchantId: ownPriceStoreId }),
    listQuery: shop ? { smallShop: true } : { merchantId: ownPriceStoreId },
  }
}
export type StoreScope = ReturnType<typeof storeScope>
