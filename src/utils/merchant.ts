/**
 * Selects the store that the shop pages show: the store of a shared link, the last selected one, or the nearest.
 * Prices, stock and delivery depend on it. The selection is stored on the device and expires after a minute, except for
 * users who are bound to one store.
 */
import { showConfirm } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { config, ensureConfig, isFlagOn } from './config'
import { getCurrentPosition } from './device'
import { calculateDistance, reverseGeocoder } from './qqmap'
import { isSmallShop } from './storeIds'

/** Store parameters of a shared link or program code. */
export interface StoreQuery {
  merchantId?: string
  shopId?: string
  type?: string
}
/** Request fields for the list of stores, nearest first. */
export interface StorePosition {
  lat?: number
  lng?: number
  /** `type` of the `StoreQuery`. */
  type?: string
}

const VALID_PERIOD_MS = 60_000
/** Gives the user time to read that a store is closed, before its products appear. */
const TOAST_PERIOD_MS = 800

/** The server returns an empty object if a store doesn't exist. */
export const isStore = (response?: Partial<Merchant>): response is Merchant => Boolean(response?.id)
const isBoundToStore = () => isFlagOn('User_Limit_Store')
export const hasManyStores = () => Number(config().Many_Store ?? 0) !== 0

const toOutcome = (data?: Merchant): Outcome<Merchant> => ({ ok: true, data })

/**
 * Makes a store the current one. A small shop is stored together with its parent store. With `isFromLink`, a small shop
 * of the same store stays selected, so that its owner keeps earning from the user's orders.
 */
export function setCurrentStore(store: Merchant, isFromLink = false): Merchant {
  const expiryTime = Math.floor(Date.now() / 1000) * 1000 + VALID_PERIOD_MS
  const newStore = { ...store, time: expiryTime }
  if (isSmallShop(store) && store.merchantDTO) {
    newStore.merchantDTO = { ...store.merchantDTO, time: expiryTime }
    setStorage('smallShop', newStore)
    setStorage('MERCHANT', newStore.merchantDTO)
  } else {
    setStorage('MERCHANT', newStore)
    const parentStore = (getStorage('smallShop') || undefined)?.merchantDTO
    if (!isFromLink || String(parentStore?.id) !== String(store.id)) removeStorage('smallShop')
  }
  return newStore
}

/** Returns the distance fields of a store; an empty object if its distance from the user can't be calculated. */
async function fetchDistanceFields(
  store: Merchant,
  { lat, lng }: StorePosition,
): Promise<Pick<Merchant, 'mDistance' | 'range'>> {
  if (!lat || !lng || !store.lat || !store.lng) return {}
  const userPosition = { latitude: lat, longitude: lng }
  const storePosition = { latitude: store.lat, longitude: store.lng }
  // Saves the store's region on the device: payment requests contain it.
  void reverseGeocoder(storePosition)
  const metres = await new Promise<number | undefined>((resolve) => {
    void calculateDistance(
      userPosition,
      [storePosition],
      ({ elements: [first] }) => resolve(first?.distance),
      'straight',
      () => resolve(undefined),
    )
  })
  return metres === undefined ? {} : { mDistance: metres, range: Math.round(metres / 1000) }
}

/**
 * Makes the user's last used store the current one. Without such a store, selects the nearest store or, for users who
 * are bound to one store, that of their referrer or the default store. `data` is undefined if no store is found.
 */
export async function selectStore(position: StorePosition): Promise<Outcome<Merchant>> {
  const makeCurrent = async (store: Merchant, from: StorePosition) =>
    toOutcome(setCurrentStore({ ...store, ...(await fetchDistanceFields(store, from)) }))

  const lastUsed = await call('GET', merchant_last_used)
  if (!lastUsed.ok) return lastUsed
  if (isStore(lastUsed.data)) return makeCurrent(lastUsed.data, position)

  const referrerId = isBoundToStore() && (getStorage('userInfo') || undefined)?.pid
  // The request for the referrer's store contains no position, so that store gets no distance.
  const storeFilter = referrerId ? { type: position.type } : position
  const response = await call('GET', merchant_list, { ...storeFilter, ...(referrerId && { pid: referrerId }) })
  if (!response.ok) return response
  const stores = response.data ?? []
  const needsDefaultStore = isBoundToStore() && !referrerId
  const store = needsDefaultStore ? stores.find((it) => it.isDefault === 1) : stores[0]
  return store ? makeCurrent(store, storeFilter) : toOutcome()
}

/** Loads the default store and saves it on the device. */
export async function fetchDefaultStore(): Promise<Outcome<Merchant>> {
  const outcome = await call('GET', merchant_default_store)
  if (outcome.ok && outcome.data) setStorage('defaultMerchant', outcome.data)
  return outcome
}

export async function getDefaultStore(loadStore = fetchDefaultStore): Promise<Outcome<Merchant>> {
  const storedDefault = getStorage('defaultMerchant')
  return storedDefault ? toOutcome(storedDefault) : loadStore()
}

/**
 * Makes the store of a link the current one. If it is closed, shows a message and returns the store without making it
 * the current one. If it doesn't exist, shows a message and returns no store.
 */
async function selectLinkedStore(id: Id): Promise<Outcome<Merchant>> {
  const outcome = await call('GET', merchant_detail, { id })
  if (!outcome.ok) return outcome
  const store = outcome.data
  const hint = isBoundToStore() ? '' : '，请切换门店'
  if (!isStore(store)) {
    msg(`该门店不存在${hint}`)
    return toOutcome()
  }
  if (store.isBusiness) return toOutcome(setCurrentStore(store, true))
  msg(`该门店暂未营业${hint}`)
  await new Promise((resolve) => setTimeout(resolve, TOAST_PERIOD_MS))
  return toOutcome(store)
}

/**
 * Returns the small shop or store that was selected last, unless the selection has expired. For users who are bound to
 * one store, it never expires.
 */
function getSelectedStore(): Merchant | undefined {
  const selectedStores = [getStorage('smallShop') || undefined, getStorage('MERCHANT') || undefined]
  return selectedStores.find((store) => store && (isBoundToStore() || (store.time ?? 0) > Date.now()))
}

const truncate = (distance?: number) => (distance === undefined ? undefined : Math.trunc(distance))
const withWholeDistance = (store: Merchant): Merchant => ({
  ...store,
  mDistance: truncate(store.mDistance),
  range: truncate(store.range),
})

async function getStorePosition(type?: string): Promise<StorePosition | undefined> {
  const position = await getCurrentPosition()
  return position && { lat: position.latitude, lng: position.longitude, type }
}

/**
 * Returns the store of the link. Without one, returns the current store, selecting one if necessary, or the default
 * store if the user's position is unknown. If the operator has a single store, always returns that. `data` is undefined
 * if no store is found.
 */
export async function loadCurrentStore({ merchantId, shopId, type }: StoreQuery): Promise<Outcome<Merchant>> {
  // Sent even if the response isn't needed here, to update the default store saved on the device.
  const defaultStoreRequest = fetchDefaultStore()
  await ensureConfig()
  if (!hasManyStores()) return getDefaultStore(() => defaultStoreRequest)
  // Some links contain the text "undefined" instead of an id.
  if (merchantId && merchantId !== 'undefined') return selectLinkedStore(shopId || merchantId)

  const selectedStore = getSelectedStore()
  if (selectedStore) return toOutcome(withWholeDistance(selectedStore))
  const position = isBoundToStore() ? {} : await getStorePosition(type)
  if (!position) return getDefaultStore(() => defaultStoreRequest)
  const outcome = await selectStore(position)
  return outcome.ok && outcome.data ? toOutcome(withWholeDistance(outcome.data)) : outcome
}

/** Shows that the location permission is missing. Opens the system settings when the user confirms. */
export async function locationShow() {
  const content = '获取定位失败，请前往设置打开定位权限'
  if (await showConfirm({ title: '温馨提示', content, showCancel: false })) phone.openPermissionSettings()
}
