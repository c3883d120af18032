import type { Code, Flag, Id, Money } from './account'
import type { OrderType } from './cart'
import type { AppraisalType } from './checkout'
import type { OrderRefund } from './refund'
import type { DeliveryMode, ConditionAndTerms, Specification } from './shop'

/**
 * Order states. During an after-sales request for the whole order, `state` is a `RefundState` instead. For names and
 * phases, see `orders/orderPhases`.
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
  /** The buyer is chatting with the doctor. */
  inConsultation: 21,
  prescriptionFailed: 22,
  prescriptionInReview: 25,
  prescriptionInSecondReview: 26,
  prescriptionRejected: 27,
} as const
export type OrderState = (typeof OrderState)[keyof typeof OrderState]

export interface AppraisalResult {
  id: Id
  outcome?: Code
  /** Result of the authenticity check. */
  outcomeName?: string
  /** Result of the check for defects. */
  flawOutcomeName?: string
  productName?: string
  /** Appraiser's comment. */
  remarks?: string
  /** Image of the report. */
  outcomeUrl?: string
  appraisalNumber?: string
  deliverState?: number
}

/** Field that a page exposes with `defineExpose` to the appraisal result page, `supplier/identResult/index`. */
export interface AppraisalResultHolder {
  identResult?: Partial<AppraisalResult>
}

export interface OrderProduct {
  /** Id of the product. */
  id: number
  title: string
  pic: string
  /** Unit price paid. */
  salePrice: Money
  integral?: number
  quantity: number
  /** Number of units for which the buyer has requested after-sales service. */
  refundStock?: number
  propertiesList?: Specification[]
  estimatedDeliveryTime?: string
  appraisalDeliverExtend?: AppraisalResult
  productToLibrary?: ConditionAndTerms
  supplierName?: string
}

/** Fields that `Order` and `ShipmentWithOrder` have in common. */
export interface OrderSummary {
  /** Pickup code. */
  code?: string
  orderType: OrderType
  createDate: string
  payTime?: string
  expressFee: Money
  /**
   * Discount by coupons. For a points order, the number of points. For an order that pays for a `PurchaseRequest`, the
   * part of the service fee that a coupon has waived.
   */
  discountMoney?: Money
  isAppraisal: AppraisalType
  defectsAndVersionsMoney?: Money | null
  authenticityMoney?: Money | null
}

export interface Order extends OrderSummary {
  id: number
  /** One of `OrderState` or `RefundState`. */
  state: number
  stateName: string
  mode: DeliveryMode
  /** Time of shipping or pickup. */
  deliverTime?: string
  isOtc?: number
  /** 1: the buyer can remind the seller to ship. */
  isReminder: Flag
  /** 0: no invoice was requested. */
  invoiceState: number
  /** 1: the buyer has reviewed the order. */
  isEvaluate: Flag
  /** 1: the seller has rated the buyer. */
  isSellerEvaluation?: Flag
  /** 1: the buyer can request after-sales service. */
  isRefundStock: Flag
  /** Team orders only: id of the `ActivityPurchaseRecord`. */
  groupId?: Id
  merchantId: Id
  /** Id of the catalogue entry, if the order pays for a `PurchaseRequest`. */
  recordLibraryId?: Id
  /** Message to the seller. */
  note?: string
  /** Prescription medicine only: why the doctor hasn't prescribed it. */
  orderDrugUser?: { reasons?: string }
  /** Number of units of all products. */
  count?: number
  /** Total price of the goods. */
  money: Money
  /** Sum of both appraisal fees. */
  appraisalFee: Money
  /** Part of `expressFee`: the cost of shipping via the appraisal centre. */
  appraisalPostMoney: Money
  balancePayMoney: Money
  offlinePaymentMoney: Money
  /** Amount due after the coupon and balances. */
  payMoney: Money
  /** Discount to subtract from `money` when a refund for the goods is calculated. */
  difference?: Money
  /** Points paid. */
  integral?: number
  shopName?: string
  merchantName: string
  shopAddress?: string
  merchantPhone?: string
  address: string
  /** Recipient. */
  name: string
  phone: string
  /** `OWN_COURIER` if the store's own courier delivers the order. */
  deliverMode?: string
  /** `DELIVERED` after delivery. */
  deliverState?: string
  deliveryUserName?: string
  deliveryUserPhone?: string
  /** Id of the shipment, if the order has exactly one. */
  deliverId?: number
  products?: OrderProduct[]
  deliverList?: Shipment[]
  /** After-sales requests, latest first. */
  orderRefundList?: OrderRefund[]
  /** Why the refund of the order has failed. */
  refundFalseRes?: string
}

/**
 * Field that order lists expose with `defineExpose`. When the user deletes an order on its own page
 * (`mine/orderDet/orderDet` or `supplier/orderDet/orderDet`), that page removes it from the list.
 */
export interface OrderListHolder {
  pageList: { id: Id }[]
}

/** Value of `deliverMode` in an `Order`. */
export const OWN_COURIER = '自主配送'
/** Value of `deliverState` in an `Order`. */
export const DELIVERED = '完成'

/** Value of `genre` in a `Shipment` that goes through the appraisal centre. */
export const APPRAISAL_GENRE = 1

export const ShipmentState = { notShipped: 1, onItsWay: 2, signedFor: 3, completed: 4 } as const

/** Parcel of an order. */
export interface Shipment {
  id: number
  orderId: number
  /** One of `ShipmentState`. */
  state: number
  mode: DeliveryMode
  /** Photos of the packaging and the proof of shipping, comma-separated URLs. */
  pic?: string
  supplierName?: string
  isRefundStock?: Flag
  /**
   * `APPRAISAL_GENRE` if the parcel goes through the appraisal centre. The number of units in the parcel is then in the
   * field `quantity` of its lines, otherwise in `deliverQuantity`. May be absent once the parcel has been shipped.
   */
  genre?: number
  extendDTOList?: ShipmentLine[]
  /** Only in the list of an order's parcels: name of the courier. */
  express?: string
  /** Only in the list of an order's parcels: tracking number. */
  expressNo?: string
  /** Only in the list of an order's parcels: JSON text of the parcel's latest `TrackingEvent`. */
  logistics?: string
}

/** Parcel with the summary of its order, for lists with parcels of several orders. */
export interface ShipmentWithOrder extends Shipment, OrderSummary {
  /** Total price of the goods in the order. */
  orderMoney: Money
  /** 1: the buyer has to accept or refuse the appraisal result. */
  isOperate?: Flag
}

export interface TrackingEvent {
  context: string
  time?: string
}

/** Product in a parcel. */
export interface ShipmentLine {
  productId: number
  productName: string
  pic: string
  /** Unit price paid. */
  money: Money
  /** Regular unit price. */
  salePrice: Money
  integral?: number
  quantity: number
  /** Number of units in this parcel. Some servers set it only for parcels that can be split. */
  deliverQuantity: number
  /** Number of units that this parcel should contain. Limits how many units the buyer can return. */
  shouldQuantity: number
  /** Number of units for which the buyer has requested after-sales service. */
  refundStock?: number
  /** Item number of the product. If it is absent, `history` may contain it. */
  productNumber?: string
  /** JSON text of the product at the time of sale. */
  history?: string
  skuId: number
  orderProductId: number
  deliverId: number
  isOtc?: number
  specsList?: Specification[]
  /** `specsList` as JSON text, or "DEFAULT_SKU". */
  specs: string
  estimatedDeliveryTime?: string
  appraisalDeliverExtend?: AppraisalResult
  /** Appraisal list only: `outcomeName` of the `AppraisalResult`. */
  outcomeName?: string
  /** Appraisal list only: `flawOutcomeName` of the `AppraisalResult`. */
  flawOutcomeName?: string
  productToLibrary?: ConditionAndTerms
  refundOrderList?: OrderRefund[]
  /** Remaining stock of the product. */
  store?: number
  /** The product is no longer on sale. */
  isInvalid?: boolean
  /** Whether same-city delivery is available. */
  isJs?: boolean
}

/** Tracking details of a parcel. */
export interface LogisticsDetail {
  orderId: Id
  express?: string
  expressNo?: string
  /** Phone number of customer service. */
  mobile?: string
  /** Tracking events, latest first. */
  messages?: { context: string; ftime: string }[]
}
