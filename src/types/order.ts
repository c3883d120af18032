import type { Code, Flag, Id, Money } from './account'
import type { OrderType } from './cart'
import type { AppraisalType } from './checkout'
import type { OrderRefund } from './refund'
import type { DeliveryMode, ProductToLibrary, Specification } from './shop'

/**
 * How far an order is. While a request for after-sales is about all of it, it bears the RefundState of that. Names and
 * phases are in `orders/orderPhases`.
 */
export const OrderState = {
  unpaid: 1,
  toConfirm: 2,
  toShip: 3,
  toPickUp: 4,
  shipped: 5,
  received: 6,
  completed: 7,
  cancelled: 8,
  closed: 9,
  toPrescribe: 20,
  /** The buyer talks to the doctor. */
  inConsultation: 21,
  prescriptionFailed: 22,
  prescriptionInReview: 25,
  prescriptionInSecondReview: 26,
  prescriptionRejected: 27,
} as const
export type OrderState = (typeof OrderState)[keyof typeof OrderState]

/** What an appraisal found. */
export interface IdentResult {
  id: Id
  outcome?: Code
  outcomeName?: string
  flawOutcomeName?: string
  productName?: string
  /** What the appraiser has to say. */
  remarks?: string
  /** The picture of the report. */
  outcomeUrl?: string
  appraisalNumber?: string
  deliverState?: number
}

/** What a page offers (`defineExpose`) before it opens `supplier/identResult/index`, which shows the result. */
export interface ResultHolder {
  identResult?: Partial<IdentResult>
}

/** Ordered goods. */
export interface OrderProduct {
  /** The product. */
  id: number
  title: string
  pic: string
  /** What was paid for one. */
  salePrice: Money
  integral?: number
  quantity: number
  /** How many of them are in after-sales. */
  refundStock?: number
  propertiesList?: Specification[]
  estimatedDeliveryTime?: string
  appraisalDeliverExtend?: IdentResult
  productToLibrary?: ProductToLibrary
  supplierName?: string
}

/** What an order says of itself in every list. */
export interface OrderSummary {
  /** The pickup code. */
  code?: string
  orderType: OrderType
  createDate: string
  payTime?: string
  expressFee: Money
  /** What the coupon takes off; the points of a points order; the service fee of a purchase on behalf. */
  discountMoney?: Money
  isAppraisal: AppraisalType
  defectsAndVersionsMoney?: Money | null
  authenticityMoney?: Money | null
}

/** An order as lists and its own page show it. */
export interface Order extends OrderSummary {
  id: number
  /** See OrderState. */
  state: number
  stateName: string
  mode: DeliveryMode
  /** When it was shipped, or picked up. */
  deliverTime?: string
  isOtc?: number
  /** The seller can be reminded to ship. */
  isReminder: Flag
  /** 0: no invoice was asked for. */
  invoiceState: number
  isEvaluate: Flag
  isSellerEvaluation?: Flag
  /** After-sales can be asked for. */
  isRefundStock: Flag
  /** The buying team. */
  groupId?: Id
  merchantId: Id
  /** The catalogue entry of a purchase on behalf. */
  recordLibraryId?: Id
  note?: string
  orderDrugUser?: { reasons?: string }
  /** How many pieces it is about. */
  count?: number
  /** The goods. */
  money: Money
  /** The sum of the two appraisal fees. */
  appraisalFee: Money
  /** The part of `expressFee` for the way through the appraisal. */
  appraisalPostMoney: Money
  balancePayMoney: Money
  offlinePaymentMoney: Money
  /** What was left to pay after coupon and balances. */
  payMoney: Money
  /** What the goods have cost less than their prices say: a coupon. */
  difference?: Money
  /** The points that it has cost. */
  integral?: number
  shopName?: string
  merchantName: string
  shopAddress?: string
  merchantPhone?: string
  address: string
  /** Who receives it. */
  name: string
  phone: string
  /** "自主配送": the store's own courier brings it. */
  deliverMode?: string
  /** "完成": it has arrived. */
  deliverState?: string
  deliveryUserName?: string
  deliveryUserPhone?: string
  /** The parcel, when there is one. */
  deliverId?: number
  products?: OrderProduct[]
  deliverList?: Shipment[]
  /** The current one first. */
  orderRefundList?: OrderRefund[]
  refundFalseRes?: string
}

/** What a list of orders offers: an order that the buyer deletes on its own page leaves the list at once. */
export interface OrderListHolder {
  pageList: { id: Id }[]
}

export const OWN_COURIER = '自主配送'
export const DELIVERED = '完成'

/** The `genre` of a parcel that goes through the appraisal. */
export const IN_APPRAISAL = 1

export const ShipmentState = { notShipped: 1, onItsWay: 2, signedFor: 3, completed: 4 } as const

/** A parcel. */
export interface Shipment {
  id: number
  orderId: number
  /** See ShipmentState. */
  state: number
  mode: DeliveryMode
  /** Pictures of the packing and the proof of shipping, joined by ",". */
  pic?: string
  supplierName?: string
  isRefundStock?: Flag
  /** IN_APPRAISAL: its lines count `quantity`. */
  genre?: number
  extendDTOList?: ShipmentLine[]
  /** In the list of an order's parcels: courier and number, and JSON text of the latest TrackLine. */
  express?: string
  expressNo?: string
  logistics?: string
}

/** A parcel in a list of its own kind, as that of the appraisals: it carries its order's summary as well. */
export interface ListedShipment extends Shipment, OrderSummary {
  /** The goods amount of the order. */
  orderMoney: Money
  /** 1: the buyer has to accept or refuse the result of the appraisal. */
  isOperate?: Flag
}

/** The latest news of a parcel. */
export interface TrackLine {
  context: string
  time?: string
}

/** Goods in a parcel. */
export interface ShipmentLine {
  productId: number
  productName: string
  pic: string
  /** What was paid for one, and what it costs. */
  money: Money
  salePrice: Money
  integral?: number
  quantity: number
  /** How many are in this parcel, and how many should be. */
  deliverQuantity: number
  shouldQuantity: number
  /** How many of them are in after-sales. */
  refundStock?: number
  /** The code by which the house knows them, and JSON text of the goods as they were sold, which may hold it too. */
  productNumber?: string
  history?: string
  skuId: number
  /** The order line from which they come. */
  orderProductId: number
  deliverId: number
  isOtc?: number
  specsList?: Specification[]
  /** The same as JSON text, or "DEFAULT_SKU". */
  specs: string
  estimatedDeliveryTime?: string
  appraisalDeliverExtend?: IdentResult
  /** In lists of appraisals the line itself is the result. */
  outcomeName?: string
  flawOutcomeName?: string
  productToLibrary?: ProductToLibrary
  refundOrderList?: OrderRefund[]
  store?: number
  isInvalid?: boolean
  /** Can be brought within the city. */
  isJs?: boolean
}

/** Where a parcel is. */
export interface LogisticsDetail {
  orderId: Id
  express?: string
  expressNo?: string
  /** Customer service. */
  mobile?: string
  /** The latest first. */
  messages?: { context: string; ftime: string }[]
}
