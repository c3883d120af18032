import type { Code, Id, Money } from './account'

export const RefundType = {
  /** Refund without returning the goods. */
  money: 1,
  /** Refund for returned goods. */
  goods: 2,
  /** Refund of a price difference. */
  difference: 3,
} as const

export const RefundState = {
  requested: 30,
  inReview: 31,
  refused: 32,
  /** The buyer can send the goods back. */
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

/** How the goods get back to the seller. */
export const RefundMethod = {
  byCourier: 1,
  toStore: 2,
  /** The buyer has refused the delivery. */
  refusedAtDoor: 3,
} as const
export type RefundMethod = (typeof RefundMethod)[keyof typeof RefundMethod]
/** Whether the buyer had received the goods when the request was made. 1: no, 2: yes. */
export type RefundGoodState = 1 | 2

export interface RefundOption<Value = Id> {
  label: string
  value: Value
}

/** Options for each field of the after-sales forms. */
export interface RefundOptions {
  /** Reasons for returning goods. */
  reason?: RefundOption[]
  /** Reasons for a refund without a return. */
  refund?: RefundOption[]
  /** Couriers. */
  express?: RefundOption[]
}

/** Filters of the buyer's after-sales list. */
export const AfterSalesTab = { underWay: 1, completed: 2, failed: 3 } as const

/** Product in an existing after-sales request. */
export interface RefundProduct {
  productId?: Id
  productName: string
  /** JSON text of the product at the time of sale. Lists of after-sales requests show its picture. */
  history?: string
  pic?: string
  /** JSON text of a `Specification[]`, or "DEFAULT_SKU". */
  specs?: string
  /** Unit price paid. */
  payMoney: Money
  /** Points paid per unit. */
  integral?: number
  /** Number of units to be refunded. */
  refundStock: number
  /** Result of the authenticity check. */
  outcomeName?: string
  /** Result of the check for defects. */
  flawOutcomeName?: string
  /** Remaining stock of the product. */
  store?: number
  /** The product is no longer on sale. */
  isInvalid?: boolean
  /** Whether same-city delivery is available. */
  isJs?: boolean
}

export interface RefundTimes {
  createDate: string
  /** When the refund was approved. */
  refundReviewTime?: string
  /** When the return was approved. */
  refundGoodReviewTime?: string
  /** When the buyer sent the goods back. */
  expressTime?: string
  /** When the seller received the returned goods. */
  receiveTime?: string
  /** When the after-sales request ended, with a refund or a rejection. */
  refundOverTime?: string
}

/** After-sales request as the buyer sees it. */
export interface OrderRefund extends RefundTimes {
  id: number
  orderId: Id
  refundType: number
  refundState: number
  stateName: string
  /** One of `RefundMethod`; absent until the buyer has chosen. */
  refundMethod?: Code
  /** Set for orders that went through the appraisal centre. For these, the buyer can't select a return method. */
  isAppraisal?: number
  /** `value` of the selected reason in `RefundOptions`. */
  refundReason?: Id
  /** Explanation by the buyer. */
  remarks?: string
  /** Evidence: image URLs, comma-separated. */
  imgUrl?: string
  refundMoney: Money
  /** Part of `refundMoney` for the goods. */
  refundPayMoney?: Money
  /** Part of `refundMoney` for the shipping cost. */
  refundExpressFee?: Money
  /** Points to be returned. */
  integral?: number
  listRefundProduct?: RefundProduct[]
  /** Description of the goods, if `listRefundProduct` is missing. */
  proInfo?: string
  /** Number of units, if `listRefundProduct` is missing. */
  number?: number
  /** Reason for the rejection or failure. */
  refundFalseRes?: string
  /** Courier of the return shipment. */
  express?: string
  expressNo?: string
  /** Id of the return parcel. */
  deliverId?: Id
}

/** Product in a new after-sales request, with the number of units for which the buyer wants a refund. */
export interface RefundProductLine {
  /** Id of the product. */
  id: number
  /** Id of the parcel. */
  deliveryInformation: number
  /** Number of units in the parcel. */
  quantity: number
  skuId: number
  isOtc?: number
  pic: string
  salePrice: Money
  orderProductId: number
  /** Unit price paid. */
  actualPrice: Money
  refundQuantity: number
  isAdd: true
}
/** Products from one parcel in a new after-sales request. */
export interface RefundParcel {
  refundMoney: string
  deliverId: number
  refundProductList: RefundProductLine[]
}
export type RefundDraft = {
  refundType: number
  orderId: Id
  /** `value` of the selected reason in `RefundOptions`. */
  refundReason: Id
  /** Explanation by the buyer. */
  remarks: string
  /** Evidence: image URLs, comma-separated. */
  imgUrl: string
  refundMoney: Money
  /** JSON text of a `RefundParcel[]`. Without it, the after-sales request covers the whole order. */
  jsonStr?: string
  /** Returns only: a `RefundGoodState`. */
  refundGoodState?: Id
  /** Returns only: one of `RefundMethod`. */
  refundMethod?: Id
  apiType: 1
}

/** Change to an approved after-sales request: the buyer has selected the return method, or has sent the goods back. */
export type RefundUpdate = {
  id: Id
  refundType?: Id
  refundMethod?: Id
  /** New state. The spelling is the server's. */
  RefundState?: number
  express?: string
  expressCode?: Id
  expressNo?: string
}

/**
 * Return address of a seller, or address of the appraisal centre. If the address of a seller is empty, the buyer has to
 * ask the seller for it.
 */
export interface ReturnAddress {
  address?: string
  contactName?: string
  contactPhone?: string
}
