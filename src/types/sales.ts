/** What sellers and the staff of stores see of what was sold. */
import type { Code, Id, Money } from './account'
import type { IdentResult, ListedShipment, Order, Shipment, ShipmentLine } from './order'
import type { Specification } from './shop'

/** A parcel in the seller's lists, with what its order says of itself. */
export interface SoldParcel extends ListedShipment {
  /** How far it is on its way through the appraisal: waiting to be shipped, in transit, there, appraised. */
  deliverState?: number
}

/** A line as a split takes pieces from it. */
export interface SplitLine extends ShipmentLine {
  isSplit?: boolean
  /** How many pieces go into a parcel of their own. */
  currentQuantity?: number
}

/** How a seller has sent a parcel. */
export type ParcelSent = {
  /** The parcel. */
  id: Id
  expressCode: Id
  express: string
  expressNo: string
  /** Photos of the packed goods, joined by ",". */
  pic: string
  /** 2, by courier. To the appraisal nothing else is possible. */
  mode?: number
}

/** How the staff of a store send an order, or one of its parcels; or that its goods were picked up (`mode` 1). */
export type OrderConfirmed = {
  /** The order. */
  id: Id
  deliverId?: Id
  mode: number | string
  /** The place of the courier in its list, counted from 0. */
  expressCode?: number
  express?: string
  expressNo?: string
  /** The store's own courier. */
  deliveryUserName?: string
  deliveryUserPhone?: string
}

/** One parcel of a sold order on its own page. */
export interface ParcelDetail extends Omit<Order, 'deliverState'> {
  /** See SoldParcel. */
  deliverState: number
  deliverExtendList?: ShipmentLine[]
  /** The parcel whose tracking the name of the store opens. */
  items?: Pick<Shipment, 'id' | 'orderId' | 'mode' | 'state'>
}

/** Goods of a request for after-sales, as the selling side sees them. */
export interface ReviewedProduct {
  image: string
  title: string
  specsList?: Specification[]
  money: Money
  quantity: number
  appraisalDeliverExtend?: IdentResult
}

/** A request for after-sales in the list of a store. */
export interface StoreRefundRow {
  id: number
  orderId: Id
  productList?: ReviewedProduct[]
  /** How many pieces it is about. */
  quantity: number
  refundMoney: Money
  refundStateName: string
}

/** A request for after-sales on which the selling side decides. */
export interface StoreRefundDetail extends StoreRefundRow {
  /** See RefundState, RefundType and RefundMethod. */
  refundState: number
  refundType: number
  refundMethod?: Code
  createdDate: string
  refundReasonName?: string
  remarks?: string
  /** The buyer's proofs, joined by ",". */
  imgUrl?: string
  /** Why it was refused. */
  refundFalseRes?: string
  /** What the platform's appraisal has found: 0 is a failure, and 2 one as well if `refuseState` is 2. */
  appraisalResult?: Code
  refuseState?: number
  /** The parcel in which the goods come back. */
  express?: { express?: string; expressNo?: string }
  deliverId?: Id
}

/** The same in the older form, with the steps that it has taken. */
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

/** What the selling side decides on a request, or on goods that came back. */
export type RefundDecision = {
  id: Id
  orderId: Id
  /** 1: passed. */
  checkState: number
  refundType: number
  /** Why it was refused; only then. */
  refundFalseRes?: string
}
export type RefundPaid = {
  id: Id
  orderId: Id
  isExpressFee: 0
  /** 1: back the way the buyer has paid. */
  refundPayType: number
}

/** Orders and turnover of a store. */
export interface StoreStatistics {
  /** Waiting to be picked up, to be shipped, and in after-sales. */
  t4?: number
  t3?: number
  t12?: number
  /** Orders today, yesterday, this week and this month; then the turnover. */
  dTotal?: number
  yTotal?: number
  wTotal?: number
  mTotal?: number
  dMoney?: Money
  yMoney?: Money
  wMoney?: Money
  mMoney?: Money
}
