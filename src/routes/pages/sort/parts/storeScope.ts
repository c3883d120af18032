import { getStorage } from '@/kit/storage'
import { storeIds, storeLink } from '@/utils/storeIds'

/**
 * Store parameters for the requests and links of the category page, if stores have their own prices. The default store
 * uses the shop's prices, so only `categoriesStoreId` contains its ID.
 */
export function storeScope(hasOwnPrices: boolean) {
  const store = (hasOwnPrices && getStorage('MERCHANT')) || undefined
  const smallShop = (hasOwnPrices && getStorage('smallShop')) || undefined
  const ownPriceStoreId = store?.isDefault === 1 ? undefined : store?.id
  const parentStoreId = smallShop?.merchantDTO?.id
  return {
    categoriesStoreId: parentStoreId ?? store?.id,
    treeStoreId: parentStoreId ?? ownPriceStoreId,
    productsStoreId: ownPriceStoreId,
    detailQuery: storeLink(smallShop ? storeIds(smallShop) : { merchantId: ownPriceStoreId }),
    listQuery: smallShop ? { smallShop: true } : { merchantId: ownPriceStoreId },
  }
}
export type StoreScope = ReturnType<typeof storeScope>
