import { computed, ref, shallowRef } from 'vue'
import { useFieldsBelow } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import type { Merchant, StoreHolder } from '@/types/shop'
import { isFlagOn } from '@/utils/config'
import { loadCurrentStore, hasManyStores } from '@/utils/merchant'
import { isSmallShop, storeIds } from '@/utils/storeIds'

export const ownSmallShop = () => (getStorage('userInfo') || undefined)?.listShopBase?.[0]

/**
 * Finds the store whose prices and stock the page shows, writes its IDs into `query`, and then loads the product with
 * `load`. Signed-in users see the current store's prices, visitors those of the store in the link; with `isActivity`,
 * visitors see the current store's too.
 */
export function useStore(query: StoreHolder['query'], load: () => void, isActivity = false) {
  const merchant = shallowRef<Merchant>()
  /** True if no store was found, so that no product can be loaded. */
  const hasNoStore = ref(false)
  const previousPage = useFieldsBelow<StoreHolder>()

  /** Query for the user's small shop, if small shops are enabled and the current store hosts it. */
  const smallShopQuery = computed(() => {
    const [smallShop, store] = [ownSmallShop(), merchant.value]
    if (!smallShop || !store || isSmallShop(store) || !isFlagOn('is_open_shop')) return undefined
    const { id: shopId, merchant_id: merchantId } = smallShop
    return String(merchantId) === String(store.id) ? { merchantId, shopId } : undefined
  })

  /** Shows the store on the page. Changes `query` only if the page has to show the prices of this store. */
  function applyStore(store: Merchant) {
    const isNewStore = store.id !== merchant.value?.id
    merchant.value = store
    // `query` has no store yet if the user has signed in after opening the page as a visitor.
    const needsItsPrices = isNewStore || !query.merchantId
    const showsItsPrices = !hasManyStores() || (needsItsPrices && (signedInUserId() || isActivity))
    if (!showsItsPrices) return
    const { merchantId, shopId } = storeIds(store)
    query.merchantId = String(merchantId)
    if (shopId) query.shopId = String(shopId)
    // The page below shows the prices of the previous store, so it has to reload when the user returns to it.
    if (isNewStore && signedInUserId() && previousPage?.freshen === false) previousPage.freshen = true
  }

  async function resolveStore() {
    hasNoStore.value = false
    const response = await loadCurrentStore(query)
    const store = response.ok ? response.data : undefined
    if (store) applyStore(store)
    // If the operator has a single store, the product loads even if the store request fails.
    hasNoStore.value = !store && hasManyStores()
    if (!hasNoStore.value) load()
  }

  return { merchant, hasNoStore, smallShopQuery, resolveStore }
}
