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
export interface StorePosition {
  lat?: number
  lng?: number
  type?: string
}

const VALID_PERIOD_MS = 60_000
/** Time for reading the toast about a closed store before its products appear. */
const TOAST_PERIOD_MS = 800

export const isStore = (answer?: Partial<Merchant>): answer is Merchant => Boolean(answer?.id)
const isBoundToStore = () => isFlagOn('User_Limit_Store')
export const hasManyStores = () => Number(config().Many_Store ?? 0) !== 0

const toOutcome = (data?: Merchant): Outcome<Merchant> => ({ ok: true, data })

/** Makes a store the current one. A small shop is stored together with its parent store. */
export function setCurrentStore(store: Merchant): Merchant {
  const time = Math.floor(Date.now() / 1000) * 1000 + VALID_PERIOD_MS
  const storeToKeep = { ...store, time }
  if (isSmallShop(store) && store.merchantDTO) {
    storeToKeep.merchantDTO = { ...store.merchantDTO, time }
    setStorage('smallShop', storeToKeep)
    setStorage('MERCHANT', storeToKeep.merchantDTO)
  } else {
    setStorage('MERCHANT', storeToKeep)
    removeStorage('smallShop')
  }
  return storeToKeep
}

/**
 * Returns the fields of a store that contain its distance from the user; an empty object if that can't be calculated.
 */
async function calculateDistanceTo(store: Merchant, { lat, lng }: StorePosition): Promise<Partial<Merchant>> {
  if (!lat || !lng || !store.lat || !store.lng) return {}
  const place = { latitude: store.lat, longitude: store.lng }
  void reverseGeocoder(place)
  const metres = await new Promise<number | undefined>((resolve) => {
    const resolveUnknown = () => resolve(undefined)
    const user = { latitude: lat, longitude: lng }
    void calculateDistance(
      user,
      [place],
      ({ elements: [first] }) => resolve(first?.distance),
      'straight',
      resolveUnknown,
    )
  })
  return metres === undefined ? {} : { mDistance: metres, range: Math.round(metres / 1000) }
}

/**
 * Finds the last used store, or else the nearest one, and makes it the current store. `data` is undefined if there is
 * none.
 */
export async function selectStore(position: StorePosition): Promise<Outcome<Merchant>> {
  const makeCurrent = async (store: Merchant, from: StorePosition) =>
    toOutcome(setCurrentStore({ ...store, ...(await calculateDistanceTo(store, from)) }))

  const lastUsed = await call('GET', merchant_last_used)
  if (!lastUsed.ok) return lastUsed
  if (isStore(lastUsed.data)) return makeCurrent(lastUsed.data, position)

  const pid = isBoundToStore() && (getStorage('userInfo') || undefined)?.pid
  const storeFilter = pid ? { type: position.type } : position
  const stores = await call('GET', merchant_list, { ...storeFilter, ...(pid && { pid }) })
  if (!stores.ok) return stores
  const [first] = (stores.data ?? []).filter((it) => !isBoundToStore() || pid || it.isDefault === 1)
  return first ? makeCurrent(first, storeFilter) : toOutcome()
}

export async function fetchDefaultStore(): Promise<Outcome<Merchant>> {
  const outcome = await call('GET', merchant_default_store)
  if (outcome.ok && outcome.data) setStorage('defaultMerchant', outcome.data)
  return outcome
}

/** Returns the stored default store; loads it only if none is stored. */
export async function getDefaultStore(loadStore = fetchDefaultStore): Promise<Outcome<Merchant>> {
  const storedDefault = getStorage('defaultMerchant')
  return storedDefault ? toOutcome(storedDefault) : loadStore()
}

/** Makes the store of a link the current one. If it doesn't exist or is closed, shows a message and stores nothing. */
async function selectLinkedStore(id: Id): Promise<Outcome<Merchant>> {
  const outcome = await call('GET', merchant_detail, { id })
  if (!outcome.ok) return outcome
  const store = outcome.data
  const hint = isBoundToStore() ? '' : '，请切换门店'
  if (!isStore(store)) {
    msg(`该门店不存在${hint}`)
    return toOutcome()
  }
  if (store.isBusiness) return toOutcome(setCurrentStore(store))
  msg(`该门店暂未营业${hint}`)
  await new Promise((read) => setTimeout(read, TOAST_PERIOD_MS))
  return toOutcome(store)
}

/** Returns the stored current store, unless it has expired. */
function getStoredStore(): Merchant | undefined {
  const stored = [getStorage('smallShop') || undefined, getStorage('MERCHANT') || undefined]
  return stored.find((store) => store && (isBoundToStore() || (store.time ?? 0) > Date.now()))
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
 * Returns the current store, or the default store if the platform has only one. `data` is undefined if there is none.
 */
export async function loadCurrentStore({ merchantId, shopId, type }: StoreQuery): Promise<Outcome<Merchant>> {
  const defaultStoreLoaded = fetchDefaultStore()
  await ensureConfig()
  if (!hasManyStores()) return getDefaultStore(() => defaultStoreLoaded)
  if (merchantId && merchantId !== 'undefined') return selectLinkedStore(shopId || merchantId)

  const stored = getStoredStore()
  if (stored) return toOutcome(withWholeDistance(stored))
  const position = isBoundToStore() ? {} : await getStorePosition(type)
  if (!position) return getDefaultStore(() => defaultStoreLoaded)
  const outcome = await selectStore(position)
  return outcome.ok && outcome.data ? toOutcome(withWholeDistance(outcome.data)) : outcome
}

/** Explains that the location permission is missing, and opens the system settings. */
export async function locationShow() {
  const content = '获取定位失败，请前往设置打开定位权限'
  if (await showConfirm({ title: '温馨提示', content, showCancel: false })) phone.openPermissionSettings()
}
