import type { Flag, Id, Money } from './account'
import type { ConditionAndTerms, Specification } from './shop'

export const ActivityType = { communityGroup: 1, flashSale: 2, team: 3, newCustomer: 4, bargain: 5 } as const
export type ActivityType = (typeof ActivityType)[keyof typeof ActivityType]

export const OrderType = {
  ordinary: 1,
  communityGroup: 2,
  flashSale: 3,
  team: 4,
  /** Same-city delivery in a selected time slot. */
  timely: 5,
  newCustomer: 6,
  bargain: 7,
  overseas: 10,
  points: 11,
  /** Activity products together with other goods. */
  mixed: 20,
} as const
export type OrderType = (typeof OrderType)[keyof typeof OrderType]

/** The points shop has its own products and its own cart. */
export const CartType = { shop: 1, pointsShop: 2 } as const

/** Product in the cart, or one that is bought directly without the cart. */
export interface CartLine {
  id: number
  productId: number
  skuId: number
  title: string
  pic: string
  price: Money
  /** 1: the buyer and the seller have agreed on a price. */
  isBargaining?: Flag
  /** The agreed price, which replaces `price`. */
  negotiatePrice?: Money
  /** Points shop only: price in points per unit. */
  integral?: number
  quantity: number
  /** Remaining stock; 0 or less means sold out. */
  store: number
  /** Maximum quantity per line; 0 or absent means no limit. */
  maxBuy?: number
  /** No longer on sale. */
  isInvalid?: boolean
  activityType?: ActivityType | 0
  activityProductId?: Id
  /** 1: the activity is running, 0: it has ended. Absent on ordinary goods. */
  activityState?: Flag
  /** JSON text of a `DeliveryMode[]`. */
  deliverWay?: string
  /** One of `OtcFlag`. */
  isOtc?: number
  /** One of `Timeliness`. */
  isTimely?: number
  /** 1: copy of a catalogue version, 0: other product. */
  isPeriphery: Flag
  productToLibrary?: ConditionAndTerms
  /** Presale products only: expected shipping date. */
  estimatedDeliveryTime?: string
  /** Presale products only: expected shipping date as displayed. */
  estimatedDeliveryTimeStr?: string
  /** Specifications of the selected SKU. */
  baseModelList?: Specification[]
  /** One of `CartType`. */
  productType: number
  merchantId?: Id
  merchantName?: string
  /** Small shop from which the goods were added. */
  shopId?: Id
  shopName?: string
  supplierId?: Id
  supplierName?: string
}

/** Request to add a product to the cart, or to buy it without the cart. */
export type Purchase = {
  skuId?: Id
  productId: Id
  quantity: number
  /** Id of the store, or of the store to which the small shop `shopId` belongs. */
  merchantId?: Id
  shopId?: Id
  /** Id of the activity product. */
  activityId?: Id
  /** Direct purchase only: id of the bargain or team that determines the price. */
  aprId?: Id
  /** Cart only: one of `OrderType`. */
  orderType?: number
}
