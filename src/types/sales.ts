/** Sold orders, as seen by sellers and store staff. */
import type { Code, Id, Money } from './account'
import type { IdentResult, ListedShipment, Order, Shipment, ShipmentLine } from './order'
import type { Specification } from './shop'

/** Parcel in the seller's lists, with the summary of its order. */
export interface SoldParcel extends ListedShipment {
  /** Progress of the appraisal: 1 to be shipped, 2 in transit, 3 received, 4 appraised. */
  deliverState?: number
}

/** Parcel line with the units to move into a new parcel. */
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
  /** 2: by courier. Left out for parcels to the appraisal centre. */
  mode?: number
}

/** Shipping details for an order or one of its parcels, entered by store staff. `mode` 1 confirms a pickup. */
export type OrderShipping = {
  /** Id of the order. */
  id: Id
  deliverId?: Id
  mode: number | string
  /** Index of the courier in the list of couriers, counted from 0. */
  expressCode?: number
  express?: string
  expressNo?: string
  /** The store's own courier. */
  deliveryUserName?: string
  deliveryUserPhone?: string
}

/** Parcel on its detail page, with the data of its order. */
export interface ParcelDetail extends Omit<Order, 'deliverState'> {
  /** Progress of the appraisal, as in `SoldParcel`. */
  deliverState: number
  deliverExtendList?: ShipmentLine[]
  /** Parcel whose tracking page opens on a tap on the store's name. */
  items?: Pick<Shipment, 'id' | 'orderId' | 'mode' | 'state'>
}

/** Product in an after-sales request, as seen by sellers and store staff. */
export interface ReviewedProduct {
  image: string
  title: string
  specsList?: Specification[]
  money: Money
  quantity: number
  appraisalDeliverExtend?: IdentResult
}

export interface StoreRefundRow {
  id: number
  orderId: Id
  productList?: ReviewedProduct[]
  quantity: number
  refundMoney: Money
  refundStateName: string
}

/** After-sales request with the details needed to decide on it. */
export interface StoreRefundDetail extends StoreRefundRow {
  /** One of `RefundState`, `RefundType` and `RefundMethod`. */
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
   * Result of the platform's appraisal. Failed if it is 0, or if it is 2 and `refuseState` is also 2; the platform then
   * refunds the buyer itself.
   */
  appraisalResult?: Code
  refuseState?: number
  /** Return shipment. */
  express?: { express?: string; expressNo?: string }
  deliverId?: Id
}

/** Older format of an after-sales request, with its history (`dto`). */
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
  dto?: { remarks: string; userName: string; updateNowValue: string; createDate: string }[]
}

/** Decision of the seller or store on a request or on returned goods. */
export type RefundDecision = {
  id: Id
  orderId: Id
  /** 1: approved. */
  checkState: number
  refundType: number
  /** Reason, only for a rejection. */
  refundFalseRes?: string
}
export type RefundPayment = {
  id: Id
  orderId: Id
  isExpressFee: 0
  /** 1: refund to the original payment method. */
  refundPayType: number
}

export interface StoreStatistics {
  /** Orders to be picked up, orders to be shipped, and orders in after-sales. */
  t4?: number
  t3?: number
  t12?: number
  /** Number of orders, then turnover: today, yesterday, this week, this month. */
  dTotal?: number
  yTotal?: number
  wTotal?: number
  mTotal?: number
  dMoney?: Money
  yMoney?: Money
  wMoney?: Money
  mMoney?: Money
}
