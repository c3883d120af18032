import type { Id, UserInfo } from '@/types/account'
import type { DictEntry, MaterialVideo } from '@/types/catalogue'
import type { DistributionConfig } from '@/types/distribution'
import type { Coupon } from '@/types/coupon'
import type { ExemptCoupon } from '@/types/earnings'
import type { Moment } from '@/types/moments'
import type { DiseaseChip } from '@/types/pharmacy'
import type { RegionNode } from '@/types/region'
import type { MessageTemplate } from '@/types/serviceMessages'
import type { Merchant } from '@/types/shop'
import { env } from './settings'

/** Data of one user. Deleted when they sign out or another user signs in. */
interface UserData {
  AUTH_TOKEN: string
  userInfo: UserInfo
  /** Id of the user to whom this data belongs. Unlike `userInfo`, kept when their session expires. */
  lastUser: Id
  /** The user has permanently accepted the trading rules. */
  isAgreeXz: boolean
  /** The user has permanently accepted the agreement on purchases on behalf (代购). */
  isAgreeDg: boolean
  /** Coupons selected last for an order. */
  orderCoupon: Coupon[]
  /** Coupons selected last for the appraisal fees of an order. */
  orderFeeCoupon: Coupon[]
  /** Coupons selected last for a purchase on behalf (代购). */
  orderPurchaseCoupon: Coupon[]
  /** Coupons selected last by a seller to waive the fees on their earnings. */
  useCouponList: ExemptCoupon[]
  /** The first moments of the tab 互动专区. Shown on the next start until the response arrives. */
  officeList: Moment[]
  /** A withdrawal whose result is unknown, sent at the time `since`. `before` identifies the previous withdrawal. */
  openWithdrawal: { money: string; before?: string; since: number }
  /** Payments whose result isn't known yet, keyed by kind and id. `since` is the time when they began. */
  openPayments: Record<string, { id: Id; since: number }>
  /** Diseases that the user has entered for the online consultation. */
  diagnosis: DiseaseChip[]
  /** Search history of the shop, latest first. */
  HISTORYS: string[]
  /** All videos of the page that has opened the video player. */
  List: MaterialVideo[]
  /** The part of `List` with which the player starts. */
  dataList: MaterialVideo[]
  /** Playback positions of the videos watched last, in seconds. */
  videoProcess: { id: number; currentTime: number }[]
}

/** Data that belongs to the device, whoever is signed in. */
interface DeviceData {
  /** Server configuration as JSON text; read it with `config()`. */
  configRes: string
  /** The current store. While a small shop is current, its parent store. */
  MERCHANT: Merchant
  /** The current small shop; absent while a regular store is current. */
  smallShop: Merchant
  /** The store that the server proposes to users without a current one. */
  defaultMerchant: Merchant
  /** Id of the user who has shared the link or program code that was opened last. */
  pidCode: string
  /** Number by which WeChat reports where the app was opened. */
  scene: number
  /** Whether `scene` is a video channel. */
  isVideoScene: boolean
  /** Id of the device for push notifications. */
  pushCid: string
  /** The app's notifications are turned off. Used in browsers only. */
  isSilent: boolean
  /** Region of the last position that was converted to an address. */
  loctionAddressMap: { province?: string; city?: string; district?: string; adcode?: string }
  areaList: RegionNode[]
  /** Templates of the service messages that the user can agree to receive. */
  tmplIds: MessageTemplate[]
  /** Path of the page that has last opened the sign-in page. */
  REDIRECT_URL: string
  /** The privacy notice of the authorization page was accepted. */
  agnXY: boolean
  distribution: DistributionConfig
  /** Reasons for reporting content. */
  dict_list: DictEntry[]
  /** URL of customer service. Type 2 selects the second design of its button. */
  chatService: { type: number; url: string }
  appName: string
  /** HTML shown below the description of every product. */
  productDiy: string
}

export type StoredData = UserData & DeviceData
type Key = keyof StoredData

const withPrefix = (key: string) => `${env.NODE_ENV}_${key}`

/** Values that couldn't be stored because the storage is full or disabled. Available until the app closes. */
const unsavedTexts = new Map<string, string>()

/** Returns undefined if the storage is full or disabled: `localStorage` throws in both cases. */
function withLocalStorage<Result>(action: (storage: Storage) => Result): Result | undefined {
  try {
    return action(localStorage)
  } catch {
    return undefined
  }
}

/** Returns the text stored under a key without adding the app's prefix, e.g. for keys written by other code. */
export const getStoredText = (fullKey: string) =>
  unsavedTexts.get(fullKey) ?? withLocalStorage((it) => it.getItem(fullKey)) ?? ''

export function removeStorage(key: Key) {
  unsavedTexts.delete(withPrefix(key))
  withLocalStorage((it) => it.removeItem(withPrefix(key)))
}

/** Set after a change of user: the app must not store data of the previous user until it has restarted (kit/owner). */
let isReadOnly = false
export const setStorageReadOnly = (isReadOnlyNow: boolean) => void (isReadOnly = isReadOnlyNow)

export function setStorage<K extends Key>(key: K, value: StoredData[K]) {
  if (isReadOnly) return
  // `undefined` would be stored as the text "undefined", which isn't valid JSON.
  if (value === undefined) return removeStorage(key)
  const text = JSON.stringify(value)
  unsavedTexts.delete(withPrefix(key))
  const isStored = withLocalStorage((it) => {
    it.setItem(withPrefix(key), text)
    return true
  })
  if (isStored) return
  // The old value would otherwise reappear on the next start.
  removeStorage(key)
  unsavedTexts.set(withPrefix(key), text)
}

/** Returns an empty string if the key is missing. */
export function getStorage<K extends Key>(key: K): StoredData[K] | '' {
  const text = getStoredText(withPrefix(key))
  if (!text) return ''
  try {
    return JSON.parse(text) as StoredData[K]
  } catch {
    return ''
  }
}

/** Lists every key of `UserData`: the type check fails if one is missing. */
const isUserDataKey: Record<keyof UserData, true> = {
  AUTH_TOKEN: true,
  userInfo: true,
  lastUser: true,
  isAgreeXz: true,
  isAgreeDg: true,
  orderCoupon: true,
  orderFeeCoupon: true,
  orderPurchaseCoupon: true,
  useCouponList: true,
  officeList: true,
  openWithdrawal: true,
  openPayments: true,
  diagnosis: true,
  HISTORYS: true,
  List: true,
  dataList: true,
  videoProcess: true,
}
export const userDataKeys = Object.keys(isUserDataKey) as (keyof UserData)[]
export const removeUserData = () => userDataKeys.forEach(removeStorage)

/** Clears the whole storage, including keys without the prefix. */
export function clearStorage() {
  unsavedTexts.clear()
  withLocalStorage((it) => it.clear())
}
