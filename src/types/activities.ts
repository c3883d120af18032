/** What is sold on special terms for a while: flash sales, group buying, bargains, prices for new customers. */
import type { Flag, Id, Money } from './account'
import type { ActivityPurchaseRecord } from './activityRecords'
import type { ActivityType } from './cart'

/** One product (one SKU of it) in an activity. Times are the server's own: "2026-03-09 20:00:00". */
export interface ActivityProduct {
  id: Id
  /** The activity itself. It may sell several products, and several SKUs of one. */
  actId: Id
  productId: Id
  skuId?: Id
  type: ActivityType
  productName: string
  pic: string
  /** What it costs in the activity. */
  money: Money
  /** On bargains: the price from which it is cut down. */
  orPrice?: Money
  marketPrice?: Money
  /** How many are on offer, and how many of them have been sold. */
  quantity?: number
  payQuantity?: number
  /** What the product has sold beside the activity. */
  sellStock?: number
  /** The most that one user may buy; 0 or absent: no limit. */
  maxBuy?: number
  /** How many take part, and how many have set a reminder before the start. */
  person?: number
  makePerson?: number
  /** Buyers of a running group. */
  dtoList?: { avatar?: string }[]
  start: boolean | Flag
  end: boolean | Flag
  nowTime: string
  startTime: string
  endTime: string
  /** The day and hour of the start, as people say them. Not every server writes them. */
  date?: string
  hour?: string
  /** The viewer's reminder. */
  remindId?: Id
  /** See OtcFlag. */
  isOtc?: number
  isMeCommission?: number
  oneCommission?: Money
  twoCommission?: Money
  serviceShopRate?: Money
  isJoinShop?: boolean
  /** On teams: how many make one. */
  activityMainEntity?: { numberPeople: number }
  /** The bargains or teams that others can still help or join. */
  activityPurchaseRecordListDTO?: ActivityPurchaseRecord[]
}

/** The answer, without an error, where an activity's product doesn't exist (any more). Some servers write it as text. */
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
  /** 1 is today. */
  dayType?: number
  /** By what has been sold, or by price: 2 begins with the lowest, 1 with the highest. */
  stockSort?: number
  moneySort?: number
}

/** An activity's product in a small shop, where group buying calls the product by its `title`. */
export type SmallShopActivity = Omit<ActivityProduct, 'productName'> & { productName?: string; title?: string }
export type SmallShopQuery = {
  page: number
  limit: number
  /** See OrderType. */
  type: number
  merchantId?: Id
  /** The small shop; group buying asks for it as `sid`. */
  shopId?: Id
  sid?: Id
  /** 1 is today; flash sales only. */
  dayType?: number
}
