import type { Invoice } from '../../src/types/invoice'
import type { OrderOrRefundState } from '../../src/orders/orderPhases'
import type { AppraisalResult, OrderState } from '../../src/types/order'
import type { DeliveryMode } from '../../src/types/shop'
import type { Goods } from '../shop/products'
import type { Row } from '../table'
import type { Parcel, ParcelItem } from './parcels'
import type { Refund } from './refunds'

/** A product in an order. `goods` is a snapshot from the time of purchase. */
export interface OrderedLine {
  id: number
  goods: Row<Goods>
  skuId: number
  /** Values of the SKU's specifications. */
  values: string[]
  /** Unit price in cents. */
  price: number
  quantity: number
  /** Id of the activity whose price applies. */
  activityId?: number
  appraisalResult?: AppraisalResult
}

export const lineOf = ({ lines }: Pick<ShopOrder, 'lines'>, { lineId }: ParcelItem) =>
  lines.find(({ id }) => id === lineId)!

/** Components of an order's price and of its payment. All in cents, except `points`. */
export interface Amounts {
  goodsTotal: number
  postage: number
  appraisalPostage: number
  defectCheckFee: number
  authenticityCheckFee: number
  discount: number
  /** Paid from the wallet. */
  wallet: number
  /** Paid from the balance that is recharged in stores. */
  offline: number
  points: number
  /** Amount left to pay after discount and balances. */
  due: number
}

/** Amount of the whole payment in cents, including the parts paid from balances. */
export const totalPayment = ({ amounts: { due, wallet, offline } }: Pick<ShopOrder, 'amounts'>) =>
  due + wallet + offline

export interface ShopOrder {
  /** Id of the buyer. */
  userId: number
  /** Derived by `Orders` on every change, never set directly. */
  state: OrderOrRefundState
  /**
   * State in which no parcel can be shipped: unpaid, cancelled, without a valid prescription, or `toShip` while the
   * buying team is incomplete.
   */
  blockingState?: OrderState
  mode: DeliveryMode
  /** One of `OrderType`. */
  orderType: number
  /** One of `AppraisalType`. */
  appraisalType: number
  lines: OrderedLine[]
  /** Empty until the order is paid. */
  parcels: Parcel[]
  /** After-sales requests, including refused and cancelled ones. */
  refunds: Refund[]
  amounts: Amounts
  couponIds: number[]
  merchantId: number
  /** Id of the small shop in which the buyer placed the order. */
  shopId?: number
  /** Purchases on behalf only: id of the catalogue version that the operator buys for the user. */
  recordLibraryId?: number
  /** Id of the bargain or team through which the order was placed. */
  activityRecordId?: number
  prescriptionFailureReason?: string
  /**
   * Ids of the users who earn a commission: the buyer's referrer (`direct`), and the referrer's own referrer
   * (`indirect`). Users who weren't distributors at the time of the order are left out.
   */
  referrers: { direct?: number; indirect?: number }
  /** Recipient. */
  name: string
  phone: string
  address: string
  note: string
  createDate: Date
  payTime?: Date
  pickupCode?: string
  /** The buyer has reminded the seller to ship the order. */
  isReminded?: boolean
  /** The buyer has reviewed the products and their seller. */
  isEvaluated?: boolean
  /** Ids of the sellers who have reviewed the buyer. */
  buyerRatedBy?: number[]
  /** Absent if the buyer didn't request an invoice. */
  invoice?: Pick<Invoice, 'title' | 'state' | 'content'>
  /** The buyer has deleted the order from their list. */
  isDeletedByBuyer?: boolean
  /** Ids of the suppliers who have deleted the order from their lists. */
  hiddenFrom?: number[]
}

/**
 * The parts of an order are its lines, parcels and after-sales requests. Their ids start with the order's id: the first
 * parcel of order 7 has the id 701.
 */
export const IDS_PER_ORDER = 100
export const createPartId = (orderId: number, index: number) => orderId * IDS_PER_ORDER + index + 1
