/** Promotions for a limited time: flash sales, group buying, bargains and new-customer prices. */
import type { Flag, Id, Money } from './account'
import type { ActivityPurchaseRecord } from './activityRecords'
import type { ActivityType } from './cart'

/** Product, or one of its SKUs, in a promotion. Times are in the server's format, "2026-03-09 20:00:00". */
export interface ActivityProduct {
  id: Id
  /** Id of the activity, which may contain several products and several SKUs of one product. */
  actId: Id
  productId: Id
  skuId?: Id
  type: ActivityType
  productName: string
  pic: string
  /** Price in the activity. */
  money: Money
  /** Bargains only: the starting price. */
  orPrice?: Money
  marketPrice?: Money
  /** Total units offered, and units sold so far. */
  quantity?: number
  payQuantity?: number
  /** Total units of the product sold, in and outside the activity. */
  sellStock?: number
  /** Purchase limit per user; 0 or absent means no limit. */
  maxBuy?: number
  /** Number of participants, and of users with a reminder for the start. */
  person?: number
  makePerson?: number
  /** Some of the buyers, displayed for community group buying. */
  dtoList?: { avatar?: string }[]
  start: boolean | Flag
  end: boolean | Flag
  nowTime: string
  startTime: string
  endTime: string
  /** Start day and time for display: "3月9日", "20:00". Some servers leave them out. */
  date?: string
  hour?: string
  remindId?: Id
  /** One of `OtcFlag`. */
  isOtc?: number
  isMeCommission?: number
  oneCommission?: Money
  twoCommission?: Money
  serviceShopRate?: Money
  isJoinShop?: boolean
  /** Teams only: the number of members needed. */
  activityMainEntity?: { numberPeople: number }
  /** Open bargains or teams that other users can join. */
  activityPurchaseRecordListDTO?: ActivityPurchaseRecord[]
}

/** Returned as a successful response when the activity product doesn't exist. Some servers send it as a string. */
export const NO_ACTIVITY = 2001
export type MaybeActivity = ActivityProduct | typeof NO_ACTIVITY | `${typeof NO_ACTIVITY}`

export type ActivityQuery = {
  id?: Id
  merchantId?: Id
  /** The viewer's own small shop. */
  shopId?: Id
}
export type ActivityListQuery = {
  merchantId?: Id
  page: number
  limit: number
  type: ActivityType
  /** 1: today, 2: tomorrow, and so on. */
  dayType?: number
  /** Sort by units sold, or by price: 1 descending, 2 ascending. */
  stockSort?: number
  moneySort?: number
}

/** Activity product in a small shop. Group buying returns the name as `title` instead of `productName`. */
export type SmallShopActivity = Omit<ActivityProduct, 'productName'> & { productName?: string; title?: string }
export type SmallShopQuery = {
  page: number
  limit: number
  /** One of `OrderType`. */
  type: number
  merchantId?: Id
  /** Id of the small shop; group buying expects it as `sid`. */
  shopId?: Id
  sid?: Id
  /** Flash sales only. 1: today. */
  dayType?: number
}
