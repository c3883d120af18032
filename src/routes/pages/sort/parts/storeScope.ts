import { getStorage } from '@/kit/storage'
import { storeIds, storeLink } from '@/utils/storeIds'

/**
 * Where stores have prices of their own: what the requests and links of the category page say about the current store. The
 * default store's prices are those of the shop, so only its categories are asked for by its name.
 */
export function storeScope(hasOwnPrices: boolean) {
  const store = (hasOwnPrices && getStorage('MERCHANT')) || undefined
  const shop = (hasOwnPrices && getStorage('smallShop')) || undefined
  const own = store?.isDefault === 1 ? undefined : store?.id
  const carrier = shop?.merchantDTO?.id
  return {
    categories: carrier ?? store?.id,
    tree: carrier ?? own,
    products: own,
    detail: storeLink(shop ? storeIds(shop) : { merchantId: own }),
    list: shop ? { smallShop: true } : { merchantId: own },
  }
}
export type StoreScope = ReturnType<typeof storeScope>
