/**
 * The endpoints and the choice of the store under one name: a door for whoever knows these names. The app itself imports
 * endpoints from types/endpoints, and asks for the store with `currentStore` (utils/merchant).
 */
import type { Merchant } from '@/types/shop'
import { config } from './config'
import {
  askDefaultStore,
  currentStore,
  findStore,
  hasManyStores,
  type StorePosition,
  type StoreQuery,
} from './merchant'

export * from '@/types/endpoints'
export { locationShow } from './merchant'

type OnStore = (store: Merchant) => void

/** The store that the user was in last, else the nearest one. `requests` is what callers have always handed over. */
export const initMerchant = (_requests: unknown, position: StorePosition, onStore: OnStore) =>
  void findStore(position).then((answer) => answer.ok && answer.data && onStore(answer.data))

/** Refreshes the platform's default store. Calls back only where it is the only one. */
export async function defaultMerchant(_requests: unknown, _query: StoreQuery, onDefault: OnStore) {
  const answer = await askDefaultStore()
  const isOnly = config().Many_Store !== undefined && !hasManyStores()
  if (answer.ok && answer.data && isOnly) onDefault(answer.data)
}

/**
 * The current store. Where there is only one, it calls back with 1 (pages then use the stored default store) and once
 * more with the default store when that has come.
 */
export function getMerchant(query: StoreQuery, requests: unknown, onStore: (store: Merchant | 1) => void) {
  if (hasManyStores()) {
    void currentStore(query).then((answer) => answer.ok && answer.data && onStore(answer.data))
  } else {
    void defaultMerchant(requests, query, onStore)
    onStore(1)
  }
}
