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
 * Finds the store whose prices and stock the page shows, writes its IDs into `query` and then calls `load`. Signed-in
 * users see the current store's prices, visitors those of the store in the link; with `isForStore`, visitors see the
 * current store's too.
 */
export function useStore(query: StoreHolder['query'], load: () => void, isForStore = false) {
  const merchant = shallowRef<Merchant>()
  /** True if no store was found, so that no product can be loaded. */
  const isMissing = ref(false)
  const below = pageBelow<StoreHolder>()

  /** Query for the user's small shop; undefined if the current store doesn't host it. */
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
    // On a single-store platform the product loads even if the store request fails.
    isMissing.value = !store && hasManyStores()
    if (!isMissing.value) load()
  }

  return { merchant, isMissing, shop, resolve }
}
