/** Converts the lines of carts, orders, parcels and after-sales requests into the data of `GoodsLine.vue`. */
import { orderTypeNames, orderTypeByActivity } from './orderTypes'
import type { Money } from '@/types/account'
import { ActivityType, OrderType, CartType, type CartLine } from '@/types/cart'
import {
  OrderState,
  ShipmentState,
  type AppraisalResult,
  type Order,
  type OrderProduct,
  type Shipment,
  type ShipmentLine,
} from '@/types/order'
import type { RefundProduct } from '@/types/refund'
import type { StoreRefundProduct } from '@/types/sales'
import type { Specification } from '@/types/shop'
import { fromJson, listFromJson } from '@/utils/json'
import { isPresale, hasSameCityDelivery, shippingDeadline, specsText } from './productTexts'

export interface Goods {
  pic?: string
  title: string
  specs: string
  /** Description of the record's version, shown instead of specifications. */
  version?: string
  price: Money
  /** Points per unit, in addition to the price. */
  points?: number
  quantity?: number
  /** Quantity in after-sales or refunded. */
  afterSalesQuantity?: number
  isPresale?: boolean
  /** "2025年03月20日前发货" */
  shippingDeadline?: string
  /** Purchase type, shown in a corner of the picture: "及时达". */
  badge?: string
  /** Current status, shown across the picture: "已售罄". */
  status?: string
  /** Shown greyed out because it can't be bought anymore. */
  isUnavailable?: boolean
  appraisalResult?: Partial<AppraisalResult>
}

/** Price of one unit: the negotiated price, if buyer and seller have agreed on one. */
export const unitPrice = ({
  isBargaining,
  negotiatePrice,
  price,
}: Pick<CartLine, 'isBargaining' | 'negotiatePrice' | 'price'>): Money =>
  isBargaining === 1 ? (negotiatePrice ?? price) : price

function purchaseBadge({ activityType, deliverWay }: CartLine): string | undefined {
  if (!activityType) return hasSameCityDelivery({ deliverWay }) ? orderTypeNames[OrderType.timely] : undefined
  const badgedTypes: number[] = [ActivityType.communityGroup, ActivityType.flashSale, ActivityType.newCustomer]
  return badgedTypes.includes(activityType) ? orderTypeNames[orderTypeByActivity[activityType]] : undefined
}

export const checkoutGoods = (line: CartLine): Goods => ({
  pic: line.pic,
  title: line.title,
  specs: specsText(line.baseModelList),
  price: unitPrice(line),
  points: line.productType === CartType.pointsShop ? (line.integral ?? 0) : undefined,
  quantity: line.quantity,
  isPresale: isPresale(line),
  shippingDeadline: shippingDeadline(line),
  badge: purchaseBadge(line),
  status: line.activityState === 1 ? '活动进行中' : undefined,
})

function cartStatus({ store: stock, isInvalid, activityState }: CartLine): string | undefined {
  if (stock <= 0) return '已售罄'
  if (isInvalid) return '已下架'
  return activityState === 0 ? '活动已结束' : undefined
}

/** Like `checkoutGoods`, for goods that may have become unavailable since they were added to the cart. */
export function cartGoods(line: CartLine): Goods {
  const goods = checkoutGoods(line)
  const isSoldOut = line.store <= 0
  return { ...goods, status: cartStatus(line) ?? goods.status, isUnavailable: isSoldOut || line.isInvalid }
}

const isPaidWithPoints = ({ orderType }: { orderType?: number }) => orderType === OrderType.points
const resultIfAvailable = (result?: Partial<AppraisalResult>) =>
  result?.outcomeName || result?.flawOutcomeName ? result : undefined

export const orderGoods = (product: OrderProduct, order: Pick<Order, 'orderType' | 'state'>): Goods => ({
  pic: product.pic,
  title: product.title,
  specs: specsText(product.propertiesList),
  price: product.salePrice,
  points: isPaidWithPoints(order) ? (product.integral ?? 0) : undefined,
  quantity: product.quantity,
  afterSalesQuantity: product.refundStock,
  shippingDeadline: [OrderState.unpaid, OrderState.toShip].some((state) => state === order.state)
    ? shippingDeadline(product)
    : undefined,
  appraisalResult: resultIfAvailable(product.appraisalDeliverExtend) ?? resultIfAvailable(product),
})

export const parcelGoods = (
  line: ShipmentLine,
  parcel: Pick<Shipment, 'state'>,
  order: { orderType?: number },
): Goods => ({
  pic: line.pic,
  title: line.productName,
  specs: specsText(line.specsList),
  price: line.money,
  points: isPaidWithPoints(order) ? (line.integral ?? 0) : undefined,
  // The server may set `deliverQuantity` only for parcels that can be split.
  quantity: line.deliverQuantity || line.quantity,
  afterSalesQuantity: line.refundStock,
  shippingDeadline: parcel.state === ShipmentState.notShipped ? shippingDeadline(line) : undefined,
  appraisalResult: resultIfAvailable(line.appraisalDeliverExtend) ?? resultIfAvailable(line),
})

/** Line of a parcel in the buyer's list of appraisals. Here the line itself contains the result. */
export const appraisedGoods = (line: ShipmentLine, order: { orderType?: number }): Goods => ({
  ...parcelGoods(line, { state: ShipmentState.notShipped }, order),
  quantity: line.quantity,
  appraisalResult: resultIfAvailable(line),
})

/** Badge and availability from the product's current state, not from the time of the order. */
const currentAvailability = ({
  store: stock = 1,
  isInvalid,
  isJs: isSameCityProduct,
}: Pick<RefundProduct, 'store' | 'isInvalid' | 'isJs'>) => ({
  badge: isSameCityProduct ? orderTypeNames[OrderType.timely] : undefined,
  isUnavailable: stock <= 0 || isInvalid,
})

/**
 * Line of a parcel for which the buyer requests a refund or return. The state `onItsWay` only leaves out the shipping
 * deadline.
 */
export const returnableGoods = (line: ShipmentLine, order: { orderType?: number }): Goods => ({
  ...parcelGoods(line, { state: ShipmentState.onItsWay }, order),
  ...currentAvailability(line),
  quantity: line.shouldQuantity,
  afterSalesQuantity: undefined,
  appraisalResult: undefined,
})

/** Line of an after-sales request, in the lists of buyers and sellers and on the buyer's page of the request. */
export const refundGoods = (line: RefundProduct): Goods => ({
  // `history` contains the product as it was at the time of sale.
  pic: fromJson<{ pic?: string }>(line.history)?.pic ?? line.pic,
  title: line.productName,
  specs: specsText(listFromJson<Specification>(line.specs)),
  price: line.payMoney,
  points: line.integral || undefined,
  quantity: line.refundStock,
  appraisalResult: resultIfAvailable(line),
  ...currentAvailability(line),
})

/** Line of an after-sales request, on the page where sellers and store staff decide on it and in the store's list. */
export const storeRefundGoods = (product: StoreRefundProduct): Goods => ({
  pic: product.image,
  title: product.title,
  specs: specsText(product.specsList),
  price: product.money,
  quantity: product.quantity,
  appraisalResult: resultIfAvailable(product.appraisalDeliverExtend),
})
