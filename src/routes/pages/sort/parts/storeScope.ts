import { getStorage } from '@/kit/storage'
import { storeIds, storeLinkQuery } from '@/utils/storeIds'

/**
 * Store parameters for the requests and links of the category page; empty unless stores have their own prices.
 * The default store uses the shop's prices. Unless one of its small shops is current, only `categoriesStoreId` contains
 * its ID.
 */
export function storeScope(hasOwnPrices: boolean) {
  const store = (hasOwnPrices && getStorage('MERCHANT')) || undefined
  const smallShop = (hasOwnPrices && getStorage('smallShop')) || undefined
  const ownPriceStoreId = store?.isDefault === 1 ? undefined : store?.id
  const parentStoreId = smallShop?.merchantDTO?.id
  return {
    /** For requesting the categories of `CategoryGoods`. */
    categoriesStoreId: parentStoreId ?? store?.id,
    /** For requesting the categories of `CategoryTree`. */
    treeStoreId: parentStoreId ?? ownPriceStoreId,
    productsStoreId: ownPriceStoreId,
    /** For links to products. */
    detailQuery: storeLinkQuery(smallShop ? storeIds(smallShop) : { merchantId: ownPriceStoreId }),
    /** For links to product lists. */
    listQuery: smallShop ? { smallShop: true } : { merchantId: ownPriceStoreId },
  }
}
export type StoreScope = ReturnType<typeof storeScope>
