import type { Flag, Id, Money } from './account'
import type { ProductToLibrary, Specification } from './shop'

export const ActivityType = { communityGroup: 1, flashSale: 2, team: 3, newCustomer: 4, bargain: 5 } as const
export type ActivityType = (typeof ActivityType)[keyof typeof ActivityType]

/** The kind of an order, in routes, requests and orders. */
export const OrderType = {
  ordinary: 1,
  communityGroup: 2,
  flashSale: 3,
  team: 4,
  /** Goods of the same city, brought at a chosen time. */
  timely: 5,
  newCustomer: 6,
  bargain: 7,
  overseas: 10,
  points: 11,
  /** Goods of an activity together with others. */
  mixed: 20,
} as const
export type OrderType = (typeof OrderType)[keyof typeof OrderType]

/** Which cart is meant. */
export const PurchaseType = { cart: 1, pointsCart: 2 } as const

/** Goods that somebody is about to buy: a line of the cart, or what was bought at once. */
export interface CartLine {
  id: number
  productId: number
  skuId: number
  title: string
  pic: string
  price: Money
  /** 1: the seller has agreed to an offer, and `negotiatePrice` holds instead of `price`. */
  isBargaining?: Flag
  negotiatePrice?: Money
  /** Points for each unit, on goods of the points shop. */
  integral?: number
  quantity: number
  /** What is left of it; 0 or less: sold out. */
  store: number
  /** The most of one line; 0 or absent: no limit. */
  maxBuy?: number
  /** Taken off the shelf. */
  isInvalid?: boolean
  activityType?: ActivityType | 0
  activityProductId?: Id
  /** 1: the activity is running, 0: it has ended; absent on ordinary goods. */
  activityState?: Flag
  /** JSON text of a list of DeliveryMode. */
  deliverWay?: string
  /** See OtcFlag and Timeliness. */
  isOtc?: number
  isTimely?: number
  isPeriphery: Flag
  productToLibrary?: ProductToLibrary
  estimatedDeliveryTime?: string
  estimatedDeliveryTimeStr?: string
  /** The values of the chosen specifications. */
  baseModelList?: Specification[]
  /** 2: goods of the points shop. */
  productType: number
  merchantId?: Id
  merchantName?: string
  /** The small shop through which it was added. */
  shopId?: Id
  shopName?: string
  supplierId?: Id
  supplierName?: string
}

/** What goes into the cart or is bought at once. */
export type Purchase = {
  skuId?: Id
  productId: Id
  quantity: number
  /** The store; of a small shop the one that carries it. */
  merchantId?: Id
  shopId?: Id
  activityId?: Id
  /** When buying at once: the buying team or the bargain record. */
  aprId?: Id
  /** When adding to the cart. */
  orderType?: number
}
