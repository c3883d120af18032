/**
 * Which store the shop's pages show: the one of a shared link, the one chosen last, or the nearest. Prices, stock and
 * delivery depend on it. The choice is kept on the device and holds for a minute; for a user who is bound to one store it
 * holds for good.
 */
import { ask } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'
import type { Id } from '@/types/account'
import { merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '@/types/endpoints'
import type { Merchant } from '@/types/shop'
import { config, isOn } from './config'
import { getLocation } from './device'
import { calculateDistance, reverseGeocoder } from './qqmap'
import type { getRequest } from './request'
import { isSmallShop } from './storeIds'

/** The requests of utils/request, which pages hand over. */
interface Requests {
  getRequest: typeof getRequest
}
/** What a shared link or a program code says about the store. */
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
type OnStore = (store: Merchant) => void
/** Hears that the store of a link doesn't exist; the user has been told. */
type OnNone = () => void

const FRESH = 60_000

export const isStore = (answer?: Partial<Merchant>): answer is Merchant => Boolean(answer?.id)
const isBound = () => isOn('User_Limit_Store')

/** Without the setting there is one store too, but then nobody waits for it. */
function storeMode(): 'many' | 'one' | 'unknown' {
  const { Many_Store } = config()
  if (Many_Store === undefined) return 'unknown'
  return Number(Many_Store) === 0 ? 'one' : 'many'
}

/** Makes a store the current one. Of a small shop both are kept, the shop and the store that carries it. */
export function keepStore(store: Merchant): Merchant {
  const time = Math.floor(Date.now() / 1000) * 1000 + FRESH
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

/** Keeps a store with its distance from the user. Without a map service it is kept all the same. */
function initRange(store: Merchant, { lat, lng }: StorePosition, onStore: OnStore) {
  const goOn = (distance?: Pick<Merchant, 'mDistance' | 'range'>) => onStore(keepStore({ ...store, ...distance }))
  if (!lat || !lng || !store.lat || !store.lng) return goOn()
  const place = { latitude: store.lat, longitude: store.lng }
  void reverseGeocoder(place)
  void calculateDistance(
    { latitude: lat, longitude: lng },
    [place],
    ({ elements: [first] }) => goOn({ mDistance: first!.distance, range: Math.round(first!.distance / 1000) }),
    'straight',
    goOn,
  )
}

/** The store that the user was in last, else the nearest one. */
export function initMerchant(requests: Requests, position: StorePosition, onStore: OnStore) {
  requests.getRequest(merchant_last_used, {}, (last) => {
    if (isStore(last)) return initRange(last, position, onStore)
    const pid = isBound() && (getStorage('userInfo') || undefined)?.pid
    const left = pid ? { type: position.type } : position
    requests.getRequest(merchant_list, { ...left, ...(pid && { pid }) }, (stores = []) => {
      const [first] = isBound() && !pid ? stores.filter((it) => it.isDefault === 1) : stores
      if (first) initRange(first, left, onStore)
    })
  })
}

function loadDefault(requests: Requests, then: OnStore) {
  requests.getRequest(merchant_default_store, {}, (store) => {
    if (!store) return
    setStorage('defaultMerchant', store)
    then(store)
  })
}

/** Refreshes the platform's default store. Calls back only where it is the only one. */
export const defaultMerchant = (requests: Requests, _query: StoreQuery, onDefault: OnStore) =>
  loadDefault(requests, (store) => storeMode() === 'one' && onDefault(store))

/** The store that a link names, or the small shop in it. */
function linkedStore(id: Id, requests: Requests, onStore: OnStore, onNone: OnNone) {
  requests.getRequest(merchant_detail, { id }, (store) => {
    const hint = isBound() ? '' : '，请切换门店'
    if (!isStore(store)) return void msg(`该门店不存在${hint}`, onNone)
    if (store.isBusiness) return onStore(keepStore(store))
    msg(`该门店暂未营业${hint}`)
    setTimeout(() => onStore(store), 800)
  })
}

function storedStore(): Merchant | undefined {
  const stored = [getStorage('smallShop') || undefined, getStorage('MERCHANT') || undefined]
  return stored.find((store) => store && (isBound() || (store.time ?? 0) > Date.now()))
}

const whole = (distance?: number) => (distance === undefined ? undefined : Math.trunc(distance))

/**
 * The current store. Where there is only one, it calls back with 1 (pages then use the stored default store) and once
 * more with the default store when that has come.
 */
export function getMerchant(
  query: StoreQuery,
  requests: Requests,
  onStore: (store: Merchant | 1) => void,
  onNone: OnNone = () => {},
) {
  const platformStore = new Promise<Merchant>((arrived) => loadDefault(requests, arrived))
  if (storeMode() !== 'many') {
    void platformStore.then((store) => storeMode() === 'one' && onStore(store))
    return onStore(1)
  }
  const { merchantId, shopId, type } = query
  if (merchantId && merchantId !== 'undefined') return linkedStore(shopId || merchantId, requests, onStore, onNone)

  const take = (store: Merchant) => onStore({ ...store, mDistance: whole(store.mDistance), range: whole(store.range) })
  const stored = storedStore()
  if (stored) return take(stored)
  if (isBound()) return initMerchant(requests, {}, take)
  getLocation((position) => {
    if (position !== 1) return initMerchant(requests, { lat: position.latitude, lng: position.longitude, type }, take)
    const store = getStorage('defaultMerchant')
    if (store) onStore(store)
    else void platformStore.then(onStore)
  })
}

/** For pages that need a store by position and got none. */
export async function locationShow() {
  const content = '获取定位失败，请前往设置打开定位权限'
  if (await ask({ title: '温馨提示', content, showCancel: false })) phone.openPermissionSettings()
}
