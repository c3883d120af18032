/**
 * Selects the store that the shop pages show: the store of a shared link, the last selected one, or the nearest.
 * Prices, stock and delivery depend on it. The selection is stored on the device and expires after a minute, except for
 * users who are bound to one store.
 */
import { showConfirm } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { config, ensureConfig, isFlagOn } from './config'
import { positionNow } from './device'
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

const VALID_PERIOD = 60_000
/** Milliseconds that the toast about a closed store stays readable before its products appear. */
const TOAST_PERIOD = 800

export const isStore = (answer?: Partial<Merchant>): answer is Merchant => Boolean(answer?.id)
const isBoundToStore = () => isFlagOn('User_Limit_Store')
export const hasManyStores = () => Number(config().Many_Store ?? 0) !== 0

const success = (data?: Merchant): Outcome<Merchant> => ({ ok: true, data })

/** Makes a store the current one. A small shop is stored together with its parent store. */
export function setCurrentStore(store: Merchant): Merchant {
  const time = Math.floor(Date.now() / 1000) * 1000 + VALID_PERIOD
  const kept = { ...store, time }
  if (isSmallShop(store) && store.merchantDTO) {
    kept.merchantDTO = { ...store.merchantDTO, time }
    setStorage('smallShop', kept)
    setStorage('MERCHANT', kept.merchantDTO)
  } else {
    setStorage('MERCHANT', kept)
    removeStorage('smallShop')
  }
  return kept
}

/** Returns the distance between the user and a store; empty if it can't be calculated. */
async function distanceOf(store: Merchant, { lat, lng }: StorePosition): Promise<Partial<Merchant>> {
  if (!lat || !lng || !store.lat || !store.lng) return {}
  const place = { latitude: store.lat, longitude: store.lng }
  void reverseGeocoder(place)
  const metres = await new Promise<number | undefined>((known) => {
    const none = () => known(undefined)
    const user = { latitude: lat, longitude: lng }
    void calculateDistance(user, [place], ({ elements: [first] }) => known(first?.distance), 'straight', none)
  })
  return metres === undefined ? {} : { mDistance: metres, range: Math.round(metres / 1000) }
}

/**
 * Finds the last used store, or else the nearest one, and makes it the current store. `data` is undefined if there is
 * none.
 */
export async function findStore(position: StorePosition): Promise<Outcome<Merchant>> {
  const selectStore = async (store: Merchant, from: StorePosition) =>
    success(setCurrentStore({ ...store, ...(await distanceOf(store, from)) }))

  const last = await call('GET', merchant_last_used)
  if (!last.ok) return last
  if (isStore(last.data)) return selectStore(last.data, position)

  const pid = isBoundToStore() && (getStorage('userInfo') || undefined)?.pid
  const storeFilter = pid ? { type: position.type } : position
  const stores = await call('GET', merchant_list, { ...storeFilter, ...(pid && { pid }) })
  if (!stores.ok) return stores
  const [first] = (stores.data ?? []).filter((it) => !isBoundToStore() || pid || it.isDefault === 1)
  return first ? selectStore(first, storeFilter) : success()
}

export async function fetchDefaultStore(): Promise<Outcome<Merchant>> {
  const answer = await call('GET', merchant_default_store)
  if (answer.ok && answer.data) setStorage('defaultMerchant', answer.data)
  return answer
}

/** Returns the stored default store; loads it only if none is stored. */
export async function defaultStore(find = fetchDefaultStore): Promise<Outcome<Merchant>> {
  const known = getStorage('defaultMerchant')
  return known ? success(known) : find()
}

async function linkedStore(id: Id): Promise<Outcome<Merchant>> {
  const answer = await call('GET', merchant_detail, { id })
  if (!answer.ok) return answer
  const store = answer.data
  const hint = isBoundToStore() ? '' : '，请切换门店'
  if (!isStore(store)) {
    msg(`该门店不存在${hint}`)
    return success()
  }
  if (store.isBusiness) return success(setCurrentStore(store))
  msg(`该门店暂未营业${hint}`)
  await new Promise((read) => setTimeout(read, TOAST_PERIOD))
  return success(store)
}

function storedStore(): Merchant | undefined {
  const stored = [getStorage('smallShop') || undefined, getStorage('MERCHANT') || undefined]
  return stored.find((store) => store && (isBoundToStore() || (store.time ?? 0) > Date.now()))
}

const truncated = (distance?: number) => (distance === undefined ? undefined : Math.trunc(distance))
const rounded = (store: Merchant): Merchant => ({
  ...store,
  mDistance: truncated(store.mDistance),
  range: truncated(store.range),
})

async function currentPosition(type?: string): Promise<StorePosition | undefined> {
  const position = await positionNow()
  return position && { lat: position.latitude, lng: position.longitude, type }
}

/**
 * Returns the current store, or the default store if the platform has only one. `data` is undefined if there is none.
 */
export async function currentStore({ merchantId, shopId, type }: StoreQuery): Promise<Outcome<Merchant>> {
  const newest = fetchDefaultStore()
  await ensureConfig()
  if (!hasManyStores()) return defaultStore(() => newest)
  if (merchantId && merchantId !== 'undefined') return linkedStore(shopId || merchantId)

  const stored = storedStore()
  if (stored) return success(rounded(stored))
  const position = isBoundToStore() ? {} : await currentPosition(type)
  if (!position) return defaultStore(() => newest)
  const answer = await findStore(position)
  return answer.ok && answer.data ? success(rounded(answer.data)) : answer
}

/** Explains that the location permission is missing, and opens the system settings. */
export async function locationShow() {
  const content = '获取定位失败，请前往设置打开定位权限'
  if (await showConfirm({ title: '温馨提示', content, showCancel: false })) phone.openPermissionSettings()
}
