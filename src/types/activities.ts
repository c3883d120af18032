/**
 * Activities are promotions for a limited time: flash sales, community group buying, teams, bargains and prices for new
 * customers.
 */
import type { Flag, Id, Money } from './account'
import type { ActivityPurchaseRecord } from './activityRecords'
import type { ActivityType } from './cart'
import type { ProductDetail } from './shop'

/** Product, or one of its SKUs, in an activity. Times are formatted like "2026-03-09 20:00:00". */
export interface ActivityProduct extends Partial<
  Pick<
    ProductDetail,
    | 'isMeCommission'
    | 'oneCommission'
    | 'twoCommission'
    | 'serviceShopRate'
    | 'isJoinShop'
    | 'stock'
    | 'estimatedDeliveryTime'
    | 'estimatedDeliveryTimeStr'
  >
> {
  /** Id of the activity product. Don't confuse it with `actId` or `productId`. */
  id: Id
  /** Id of the activity, which may contain several products and several SKUs of one product. */
  actId: Id
  productId: Id
  skuId?: Id
  type: ActivityType
  productName: string
  pic: string
  /** Price in the activity; for bargains, the lowest possible price. */
  money: Money
  /** Bargains only: the starting price. */
  orPrice?: Money
  marketPrice?: Money
  /** Number of units offered in the activity, including those already sold. */
  quantity?: number
  /** Number of units sold in the activity. */
  payQuantity?: number
  /** Total units of the product sold, in and outside the activity. */
  sellStock?: number
  /** Purchase limit per user; 0 or absent means no limit. */
  maxBuy?: number
  /** Number of participants. */
  person?: number
  /** Number of users who have set a reminder for the start. */
  makePerson?: number
  /** Community group buying only: some of the buyers. */
  dtoList?: { avatar?: string }[]
  /** Whether the activity has started. */
  start: boolean | Flag
  /** Whether the activity has ended. */
  end: boolean | Flag
  /** Server time when the response was sent. */
  nowTime: string
  startTime: string
  endTime: string
  /** Day of the start, such as "3月9日". Some servers leave it out. */
  date?: string
  /** Time of the start, such as "20:00". Some servers leave it out. */
  hour?: string
  /** Id of the reminder that the signed-in user has set for the start. */
  remindId?: Id
  /** One of `OtcFlag`. */
  isOtc?: number
  /** Teams only: the number of members that a team needs. */
  activityMainEntity?: { numberPeople: number }
  /** Open bargains or teams that other users can join. */
  activityPurchaseRecordListDTO?: ActivityPurchaseRecord[]
}

/** Sent instead of an activity product that doesn't exist, by some servers as a string. */
export const NO_ACTIVITY = 2001
export type MaybeActivity = ActivityProduct | typeof NO_ACTIVITY | `${typeof NO_ACTIVITY}`

export type ActivityQuery = {
  /** Id of the activity product. */
  id?: Id
  merchantId?: Id
  /** Small shop of the signed-in user. */
  shopId?: Id
}
export type ActivityListQuery = {
  merchantId?: Id
  page: number
  limit: number
  type: ActivityType
  /** Day of flash sales and teams. 1: today, 2: tomorrow, and so on. */
  dayType?: number
  /** Sorts by units sold: 1 descending, 2 ascending. */
  stockSort?: number
  /** Sorts by price: 1 descending, 2 ascending. */
  moneySort?: number
}

/** Activity product in a small shop. In community group buying, its name is in `title` instead of `productName`. */
export type SmallShopActivity = Omit<ActivityProduct, 'productName'> & { productName?: string; title?: string }
export type SmallShopQuery = {
  page: number
  limit: number
  /** One of `OrderType`. */
  type: number
  merchantId?: Id
  /** Id of the small shop. Community group buying uses `sid` instead. */
  shopId?: Id
  /** Community group buying only: id of the small shop. */
  sid?: Id
  /** Flash sales only: the day. 1: today, 2: tomorrow, and so on. */
  dayType?: number
}
