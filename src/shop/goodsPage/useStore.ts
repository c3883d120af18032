import { computed, ref, shallowRef } from 'vue'
import { pageBelow } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import type { Merchant, StoreHolder } from '@/types/shop'
import { isOn } from '@/utils/config'
import { currentStore, hasManyStores } from '@/utils/merchant'
import { isSmallShop, storeIds } from '@/utils/storeIds'

/** The first small shop of the signed-in user. */
export const ownShop = () => (getStorage('userInfo') || undefined)?.listShopBase?.[0]

/**
 * The store whose prices and stock the page shows; `query` names it in the page's requests. `load` asks for the product
 * when the store is known. Visitors see the prices of their link's store, users those of their own; with `isForStore`
 * visitors too see what the current store has.
 */
export function useStore(query: StoreHolder['query'], load: () => void, isForStore = false) {
  const merchant = shallowRef<Merchant>()
  /** There is no store to be had, and so no product. */
  const isMissing = ref(false)
  const below = pageBelow<StoreHolder>()

  /** The way to the user's small shop, if the current store carries it. */
  const shop = computed(() => {
    const [own, store] = [ownShop(), merchant.value]
    if (!own || !store || isSmallShop(store) || !isOn('is_open_shop')) return undefined
    const { id: shopId, merchant_id: merchantId } = own
    return String(merchantId) === String(store.id) ? { merchantId, shopId } : undefined
  })

  function take(store: Merchant) {
    const isOther = store.id !== merchant.value?.id
    merchant.value = store
    if (hasManyStores() && !(isOther && (viewerId() || isForStore))) return
    const { merchantId, shopId } = storeIds(store)
    query.merchantId = String(merchantId)
    if (shopId) query.shopId = String(shopId)
    if (isOther && viewerId() && below?.freshen === false) below.freshen = true
  }

  async function resolve() {
    isMissing.value = false
    const answer = await currentStore(query)
    const store = answer.ok ? answer.data : undefined
    if (store) take(store)
    // The only store there is sells its goods even while nobody knows its name.
    isMissing.value = !store && hasManyStores()
    if (!isMissing.value) load()
  }

  return { merchant, isMissing, shop, resolve }
}
