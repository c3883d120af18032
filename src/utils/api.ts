/**
 * Facade for the endpoints and the store selection, for external callers. Code of the app imports endpoints from
 * types/endpoints and uses `loadCurrentStore` (utils/merchant).
 */
import type { Merchant } from '@/types/shop'
import { config } from './config'
import {
  fetchDefaultStore,
  loadCurrentStore,
  selectStore,
  hasManyStores,
  type StorePosition,
  type StoreQuery,
} from './merchant'

export * from '@/types/endpoints'
export { locationShow } from './merchant'

type OnStore = (store: Merchant) => void

/**
 * Makes the last used or the nearest store the current one and calls back with it. Doesn't call back if there is no
 * store or if a request fails. The first parameter is ignored, but external callers still pass it.
 */
export const initMerchant = (_requests: unknown, position: StorePosition, onStore: OnStore) =>
  void selectStore(position).then((outcome) => outcome.ok && outcome.data && onStore(outcome.data))

/**
 * Loads the default store and saves it on the device. Calls back with it only if the configuration says that the
 * operator has a single store.
 */
export async function defaultMerchant(_requests: unknown, _query: StoreQuery, onDefault: OnStore) {
  const outcome = await fetchDefaultStore()
  const hasSingleStore = config().Many_Store !== undefined && !hasManyStores()
  if (outcome.ok && outcome.data && hasSingleStore) onDefault(outcome.data)
}

/**
 * Calls back with the current store. If the operator has a single store, calls back immediately with 1, which means
 * "use the stored default store", and then with the default store itself once that is loaded.
 */
export function getMerchant(query: StoreQuery, requests: unknown, onStore: (store: Merchant | 1) => void) {
  if (hasManyStores()) {
    void loadCurrentStore(query).then((outcome) => outcome.ok && outcome.data && onStore(outcome.data))
  } else {
    void defaultMerchant(requests, query, onStore)
    onStore(1)
  }
}
