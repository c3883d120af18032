import { computed, ref, shallowRef } from 'vue'
import { call } from '@/kit/http'
import { pageBelow } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import type { Merchant, StoreHolder } from '@/types/shop'
import { getMerchant } from '@/utils/merchant'
import { type getRequest } from '@/utils/request'
import { isSmallShop, storeIds } from '@/utils/storeIds'

/** The first small shop of the signed-in user. */
export const ownShop = () => (getStorage('userInfo') || undefined)?.listShopBase?.[0]

/**
 * The store whose prices and stock the page shows; `query` names it in the page's requests. `load` asks for the product:
 * when the store is known, and again when it turns out to be another one. Visitors see the prices of their link's store,
 * users those of their own; with `isForStore` visitors too see what the current store has.
 */
export function useStore(query: StoreHolder['query'], load: () => void, isForStore = false) {
  const merchant = shallowRef<Merchant>()
  /** There is no store to be had, and so no product. */
  const isMissing = ref(false)
  const below = pageBelow<StoreHolder>()

  /** The user's small shop, if the current store carries it. */
  const shopHere = computed(() => {
    const [shop, store] = [ownShop(), merchant.value]
    return shop && store && !isSmallShop(store) && String(shop.merchant_id) === String(store.id) ? shop : undefined
  })

  /** Where there is only one store the first answer is 1, for the one that the device knows. */
  function take(answer: Merchant | 1) {
    const store = answer === 1 ? getStorage('defaultMerchant') || undefined : answer
    if (!store) return
    const isOther = store.id !== merchant.value?.id
    merchant.value = store
    if (answer !== 1 && !(isOther && (isAuth() || isForStore))) return
    const { merchantId, shopId } = storeIds(store)
    query.merchantId = String(merchantId)
    if (shopId) query.shopId = String(shopId)
    if (isOther && isAuth() && below?.freshen === false) below.freshen = true
  }

  const miss = () => void (isMissing.value = true)
  const ask: typeof getRequest = (path, fields, onSuccess) =>
    void call('GET', path, fields).then((answer) => (answer.ok ? onSuccess?.(answer.data) : miss()))

  function resolve() {
    let asked: string | undefined
    isMissing.value = false
    const onStore = (answer: Merchant | 1) => {
      take(answer)
      const wanted = `${query.merchantId}`
      if (wanted !== asked) load()
      asked = wanted
    }
    getMerchant(query, { getRequest: ask }, onStore, miss)
  }

  return { merchant, isMissing, shopHere, resolve }
}
