/** Sold orders, as seen by sellers and store staff. */
import type { Code, Id, Money } from './account'
import type { AppraisalResult, ShipmentWithOrder, Order, Shipment, ShipmentLine } from './order'
import type { Specification } from './shop'

/** Parcel in the seller's lists, with the summary of its order. */
export interface SoldParcel extends ShipmentWithOrder {
  /** Progress of the appraisal: 1 to be shipped, 2 in transit, 3 received, 4 appraised. */
  deliverState?: number
}

/** Parcel line from which the seller can move units to a new parcel. */
export interface SplitLine extends ShipmentLine {
  isSplit?: boolean
  /** Number of units to move. */
  currentQuantity?: number
}

/** Shipping details entered by a seller. */
export type ParcelShipping = {
  /** Id of the parcel. */
  id: Id
  expressCode: Id
  express: string
  expressNo: string
  /** Photos of the packed goods, comma-separated URLs. */
  pic: string
  /** `DeliveryMode.mail`. Left out for parcels to the appraisal centre. */
  mode?: number
}

/** Shipping details for an order or one of its parcels, entered by store staff. */
export type OrderShipping = {
  /** Id of the order. */
  id: Id
  deliverId?: Id
  /** One of `DeliveryMode`. With `pickup`, the order has been picked up. */
  mode: number | string
  /** Index of the courier in the list of couriers, counted from 0. */
  expressCode?: number
  express?: string
  expressNo?: string
  /** Name of the store's own courier. */
  deliveryUserName?: string
  /** Phone number of the store's own courier. */
  deliveryUserPhone?: string
}

/** Parcel on its own page, with the data of its order. */
export interface ParcelDetail extends Omit<Order, 'deliverState'> {
  /** Progress of the appraisal, as in `SoldParcel`. */
  deliverState: number
  deliverExtendList?: ShipmentLine[]
  /** Parcel whose tracking page opens when the user taps the name of the store. */
  items?: Pick<Shipment, 'id' | 'orderId' | 'mode' | 'state'>
}

/** Product in an after-sales request, as seen by sellers and store staff. */
export interface StoreRefundProduct {
  image: string
  title: string
  specsList?: Specification[]
  money: Money
  quantity: number
  appraisalDeliverExtend?: AppraisalResult
}

/** After-sales request in the list of a store. */
export interface StoreRefundRow {
  id: number
  orderId: Id
  productList?: StoreRefundProduct[]
  quantity: number
  refundMoney: Money
  refundStateName: string
}

/** After-sales request on its own page, where the seller or store approves or rejects it. */
export interface StoreRefundDetail extends StoreRefundRow {
  refundState: number
  refundType: number
  refundMethod?: Code
  createdDate: string
  refundReasonName?: string
  remarks?: string
  /** Buyer's evidence: image URLs, comma-separated. */
  imgUrl?: string
  /** Reason for the rejection. */
  refundFalseRes?: string
  /**
   * Result of the appraisal. The goods have failed if the value is 0, or if this and `refuseState` are both 2. The
   * operator then refunds the buyer.
   */
  appraisalResult?: Code
  refuseState?: number
  /** Return shipment. */
  express?: { express?: string; expressNo?: string }
  deliverId?: Id
}

/** After-sales request with its history, in an older format than `StoreRefundDetail`. */
export interface RefundHistory {
  refundState: number
  refundType: number
  refundTypeName: string
  refundMethod?: Code
  refundMoney: Money
  refundReasonName?: string
  remarks?: string
  imgUrl?: string
  express?: string
  expressNo?: string
  /** Steps of the request, each with the user who took it. `updateNowValue` is the state after the step. */
  dto?: { remarks: string; userName: string; updateNowValue: string; createDate: string }[]
}

/** Decision of the seller or store on an after-sales request or on the returned goods. */
export type RefundDecision = {
  id: Id
  orderId: Id
  /** 1: approved, 0: rejected. */
  checkState: number
  refundType: number
  /** Reason for a rejection. */
  refundFalseRes?: string
}
/** Request that pays the refund to the buyer. */
export type RefundPayment = {
  id: Id
  orderId: Id
  isExpressFee: 0
  /** 1: refund to the original payment method. */
  refundPayType: number
}

/** Orders and turnover of a store. */
export interface StoreStatistics {
  /** Number of orders to be picked up. */
  t4?: number
  /** Number of orders to be shipped. */
  t3?: number
  /** Number of orders in after-sales. */
  t12?: number
  /** Number of orders today, yesterday (`yTotal`), in this week and in this month. */
  dTotal?: number
  yTotal?: number
  wTotal?: number
  mTotal?: number
  /** Turnover in the same periods. */
  dMoney?: Money
  yMoney?: Money
  wMoney?: Money
  mMoney?: Money
}
