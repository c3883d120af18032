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

/** What the device keeps of the signed-in user. All of it goes with them: whoever signs in next must not find it. */
interface UserStored {
  AUTH_TOKEN: string
  /** The signed-in user; somebody is signed in while the record has an `id`. */
  userInfo: UserInfo
  /** Whose all of this is, also while the user has to sign in again. */
  lastUser: Id
  /** The trading rules were accepted for good. */
  isAgreeXz: boolean
  /** So was the agreement about purchases on behalf. */
  isAgreeDg: boolean
  /** The coupons chosen last: for an order, for its appraisals, for a purchase on behalf. */
  orderCoupon: Coupon[]
  orderFeeCoupon: Coupon[]
  orderPurchaseCoupon: Coupon[]
  /** And those that waive fees of a seller's earnings. */
  useCouponList: ExemptCoupon[]
  /** The first moments of the interactive tab with the user's likes; it starts with them the next time. */
  officeList: Moment[]
  /** A withdrawal that was sent and not answered yet: its amount, the latest one before it, and when it was sent. */
  openWithdrawal: { money: string; before?: string; since: number }
  /** Payments whose result this device hasn't heard yet, by what is paid, and when they began. */
  openPayments: Record<string, { id: Id; since: number }>
  /** The diseases that the user has typed for the doctor. */
  diagnosis: DiseaseChip[]
  /** What has been searched for in the shop, the latest first. */
  HISTORYS: string[]
  /** The videos of a page and the part of them that the swiping player starts with. */
  List: MaterialVideo[]
  dataList: MaterialVideo[]
  /** How far the videos watched last have been seen, in seconds. */
  videoProcess: { id: number; currentTime: number }[]
}

/** What the device keeps whoever uses it. */
interface DeviceStored {
  /** The server configuration as JSON text; read it with `config()`. */
  configRes: string
  /** The current store; for a small shop, the store that carries it. */
  MERCHANT: Merchant
  /** The current small shop, absent while an ordinary store is current. */
  smallShop: Merchant
  defaultMerchant: Merchant
  /** Who shared the page through which the user came. */
  pidCode: string
  scene: number
  isVideoScene: boolean
  pushCid: string
  /** In a browser: the app's notifications are turned off. */
  isSilent: boolean
  /** Province and city of the last position that was turned into an address. */
  loctionAddressMap: { province?: string; city?: string; district?: string; adcode?: string }
  /** All provinces with their cities and districts. */
  areaList: RegionNode[]
  /** The service messages to which the user can agree. */
  tmplIds: MessageTemplate[]
  REDIRECT_URL: string
  first: boolean
  /** The privacy guide of the authorisation page was accepted. */
  agnXY: boolean
  distribution: DistributionConfig
  /** The reasons for a report. */
  dict_list: DictEntry[]
  /** Where customer service is reached; 2 is the second look of its button. */
  chatService: { type: number; url: string }
  appName: string
  productDiy: string
}

/** All keys with what lies there. A key that holds nothing reads as the empty text. */
export type Stored = UserStored & DeviceStored
type Key = keyof Stored

const prefixed = (key: string) => `${env.NODE_ENV}_${key}`

/** What the device refuses, as it is full or keeps nothing at all, is known here until the app ends. */
const refused = new Map<string, string>()

/** Where storage is forbidden, even to look for it throws. */
function onDevice<Answer>(act: (device: Storage) => Answer): Answer | undefined {
  try {
    return act(localStorage)
  } catch {
    return undefined
  }
}

/** A text by its full name, also one that the app hasn't written. */
export const textOnDevice = (name: string) => refused.get(name) ?? onDevice((it) => it.getItem(name)) ?? ''

export function removeStorage(key: Key) {
  refused.delete(prefixed(key))
  onDevice((it) => it.removeItem(prefixed(key)))
}

/** Once the device is somebody else's, it keeps nothing more of the user before (kit/owner). */
let isClosed = false
export const closeStorage = (is: boolean) => void (isClosed = is)

export function setStorage<K extends Key>(key: K, value: Stored[K]) {
  if (isClosed) return
  // An absent value would be kept as the text "undefined", which no reader expects.
  if (value === undefined) return removeStorage(key)
  const text = JSON.stringify(value)
  refused.delete(prefixed(key))
  if (onDevice((it) => (it.setItem(prefixed(key), text), true))) return
  // What was there before must not come back with the next start.
  removeStorage(key)
  refused.set(prefixed(key), text)
}

export function getStorage<K extends Key>(key: K): Stored[K] | '' {
  const text = textOnDevice(prefixed(key))
  if (!text) return ''
  try {
    return JSON.parse(text) as Stored[K]
  } catch {
    return ''
  }
}

/** The keys of `UserStored` once more, as types are gone when the app runs; a missing one fails the type check. */
export const userKeys: Record<keyof UserStored, true> = {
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
/** Leaves nothing of the user on the device. */
export const forgetUser = () => (Object.keys(userKeys) as (keyof UserStored)[]).forEach(removeStorage)

/** Everything, prefixed or not: an update starts from an empty device. */
export function clearStorage() {
  refused.clear()
  onDevice((it) => it.clear())
}
