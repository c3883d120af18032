import type { Code, Id, Money } from './account'

/** What a buyer asks for: the money alone, to send goods back, or a difference in price. */
export const RefundType = { money: 1, goods: 2, difference: 3 } as const

/** How far an after-sales request is. */
export const RefundState = {
  asked: 30,
  inReview: 31,
  refused: 32,
  /** The goods can be sent back. */
  approved: 35,
  goodsOnTheirWay: 36,
  goodsReceived: 39,
  toPay: 40,
  paying: 41,
  failed: 42,
  refunded: 43,
  cancelled: 49,
} as const
export type RefundState = (typeof RefundState)[keyof typeof RefundState]

/** How goods come back: by courier, to the store, or refused at delivery. */
export const RefundMethod = { byCourier: 1, toStore: 2, refusedAtDoor: 3 } as const
export type RefundMethod = (typeof RefundMethod)[keyof typeof RefundMethod]
/** Whether the goods had been received. */
export type RefundGoodState = 1 | 2

export interface RefundChoice<Value = Id> {
  label: string
  value: Value
}

/** What an after-sales request may choose from. */
export interface RefundChoices {
  /** Reasons for sending goods back. */
  reason?: RefundChoice[]
  /** Reasons for money back alone. */
  refund?: RefundChoice[]
  /** Couriers. */
  express?: RefundChoice[]
}

/** The tabs of the buyer's after-sales list; without one it lists all. */
export const AfterSalesTab = { underWay: 1, completed: 2, failed: 3 } as const

/** Goods that a buyer gives back, or wants the money back for. */
export interface RefundProduct {
  productId?: Id
  productName: string
  /** JSON text of the goods as they were bought; lists take the picture from it. */
  history?: string
  pic?: string
  /** JSON text of a list of Specification, or "DEFAULT_SKU". */
  specs?: string
  payMoney: Money
  integral?: number
  /** How many. */
  refundStock: number
  outcomeName?: string
  flawOutcomeName?: string
  store?: number
  isInvalid?: boolean
  /** Can be brought within the city. */
  isJs?: boolean
}

/** When a request took its steps. */
export interface RefundTimes {
  createDate: string
  /** When the refund was approved, and when the return of goods was. */
  refundReviewTime?: string
  refundGoodReviewTime?: string
  /** When the goods were sent back, and when the seller had them. */
  expressTime?: string
  receiveTime?: string
  refundOverTime?: string
}

/** An after-sales request. */
export interface OrderRefund extends RefundTimes {
  id: number
  orderId: Id
  /** See RefundType. */
  refundType: number
  /** See RefundState. */
  refundState: number
  stateName: string
  /** See RefundMethod; absent until the buyer has chosen. */
  refundMethod?: Code
  /** The order went through the appraisal: the buyer is asked for no way back. */
  isAppraisal?: number
  /** The code of the reason; see RefundChoices. */
  refundReason?: Id
  remarks?: string
  /** The proofs, joined by ",". */
  imgUrl?: string
  refundMoney: Money
  /** The two parts of the amount: goods and postage. */
  refundPayMoney?: Money
  refundExpressFee?: Money
  /** Points that come back. */
  integral?: number
  listRefundProduct?: RefundProduct[]
  /** Of records without goods: what it was, and how many. */
  proInfo?: string
  number?: number
  /** Why it was refused, or has failed. */
  refundFalseRes?: string
  /** By whom the goods come back. */
  express?: string
  expressNo?: string
  /** The parcel in which they do. */
  deliverId?: Id
}

/** Goods in a new request: a line of a parcel, and how many of its pieces are to go back. */
export interface RefundProductLine {
  /** The product. */
  id: number
  /** The parcel. */
  deliveryInformation: number
  /** How many are in the parcel. */
  quantity: number
  skuId: number
  isOtc?: number
  pic: string
  salePrice: Money
  orderProductId: number
  /** What was paid for one. */
  actualPrice: Money
  refundQuantity: number
  isAdd: true
}
/** What is to go back of one parcel. */
export interface RefundParcel {
  refundMoney: string
  deliverId: number
  refundProductList: RefundProductLine[]
}
export type RefundDraft = {
  refundType: number
  orderId: Id
  refundReason: Id
  remarks: string
  imgUrl: string
  refundMoney: Money
  /** JSON text of a list of RefundParcel; without it the whole order is meant. */
  jsonStr?: string
  refundGoodState?: Id
  refundMethod?: Id
  apiType: 1
}

/** What the buyer adds to an approved request: the way back, or the parcel that was sent. */
export type RefundUpdate = {
  id: Id
  refundType?: Id
  refundMethod?: Id
  /** The state that follows. The server spells it like this. */
  RefundState?: number
  express?: string
  expressCode?: Id
  expressNo?: string
}

/** Where a seller takes goods back. One who has set no address is asked for it. */
export interface ReturnAddress {
  address?: string
  contactName?: string
  contactPhone?: string
}
