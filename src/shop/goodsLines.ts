/** Goods as one line of a cart, an order, a parcel or a refund. The records differ, the line looks the same everywhere. */
import { orderTypeNames, orderTypeOf } from './orderTypes'
import type { Money } from '@/types/account'
import { ActivityType, OrderType, PurchaseType, type CartLine } from '@/types/cart'
import {
  OrderState,
  ShipmentState,
  type IdentResult,
  type Order,
  type OrderProduct,
  type Shipment,
  type ShipmentLine,
} from '@/types/order'
import type { RefundProduct } from '@/types/refund'
import type { ReviewedProduct } from '@/types/sales'
import type { Specification } from '@/types/shop'
import { fromJson, listFromJson } from '@/utils/json'
import { isPresale, isTimely, shipsBefore, specsText } from './productTexts'

export interface Goods {
  pic?: string
  title: string
  specs: string
  /** Instead of specifications: which version of a record it is. */
  version?: string
  price: Money
  /** What one costs in points, besides its price. */
  points?: number
  quantity?: number
  /** How many of them are in after-sales, or were paid back. */
  returned?: number
  isPresale?: boolean
  /** "2025年03月20日前发货" */
  shipsBefore?: string
  /** What kind of purchase it is, on the picture. */
  badge?: string
  /** What happens to it just now, across the picture. */
  status?: string
  /** It can't be bought any more. */
  isOff?: boolean
  /** What an appraisal has found. */
  result?: Partial<IdentResult>
}

/** What one unit of a line costs: the price that the seller has agreed to, if there is one. */
export const unitPrice = ({
  isBargaining,
  negotiatePrice,
  price,
}: Pick<CartLine, 'isBargaining' | 'negotiatePrice' | 'price'>): Money =>
  isBargaining === 1 ? (negotiatePrice ?? price) : price

function purchaseBadge({ activityType, deliverWay }: CartLine): string | undefined {
  if (!activityType) return isTimely({ deliverWay }) ? orderTypeNames[OrderType.timely] : undefined
  const named: number[] = [ActivityType.communityGroup, ActivityType.flashSale, ActivityType.newCustomer]
  return named.includes(activityType) ? orderTypeNames[orderTypeOf[activityType]] : undefined
}

/** Goods that are about to be ordered. */
export const checkoutGoods = (line: CartLine): Goods => ({
  pic: line.pic,
  title: line.title,
  specs: specsText(line.baseModelList),
  price: unitPrice(line),
  points: line.productType === PurchaseType.pointsCart ? (line.integral ?? 0) : undefined,
  quantity: line.quantity,
  isPresale: isPresale(line),
  shipsBefore: shipsBefore(line),
  badge: purchaseBadge(line),
  status: line.activityState === 1 ? '活动进行中' : undefined,
})

function cartStatus({ store, isInvalid, activityState }: CartLine): string | undefined {
  if (store <= 0) return '已售罄'
  if (isInvalid) return '已下架'
  return activityState === 0 ? '活动已结束' : undefined
}

/** Goods in the cart, some of which may be gone by now. */
export function cartGoods(line: CartLine): Goods {
  const goods = checkoutGoods(line)
  return { ...goods, status: cartStatus(line) ?? goods.status, isOff: line.store <= 0 || line.isInvalid }
}

const hasPoints = ({ orderType }: { orderType?: number }) => orderType === OrderType.points
const found = (result?: Partial<IdentResult>) => (result?.outcomeName || result?.flawOutcomeName ? result : undefined)

/** Goods as they were ordered. When they will be sent matters only until then. */
export const orderGoods = (product: OrderProduct, order: Pick<Order, 'orderType' | 'state'>): Goods => ({
  pic: product.pic,
  title: product.title,
  specs: specsText(product.propertiesList),
  price: product.salePrice,
  points: hasPoints(order) ? (product.integral ?? 0) : undefined,
  quantity: product.quantity,
  returned: product.refundStock,
  shipsBefore: [OrderState.unpaid, OrderState.toShip].some((state) => state === order.state)
    ? shipsBefore(product)
    : undefined,
  result: found(product.appraisalDeliverExtend) ?? found(product),
})

/** Goods in a parcel. */
export const parcelGoods = (
  line: ShipmentLine,
  parcel: Pick<Shipment, 'state'>,
  order: { orderType?: number },
): Goods => ({
  pic: line.pic,
  title: line.productName,
  specs: specsText(line.specsList),
  price: line.money,
  points: hasPoints(order) ? (line.integral ?? 0) : undefined,
  // A server may count these only for parcels that can be split.
  quantity: line.deliverQuantity || line.quantity,
  returned: line.refundStock,
  shipsBefore: parcel.state === ShipmentState.notShipped ? shipsBefore(line) : undefined,
  result: found(line.appraisalDeliverExtend) ?? found(line),
})

/** Goods whose appraisal waits for the buyer's answer: the line itself holds the result. */
export const appraisedGoods = (line: ShipmentLine, order: { orderType?: number }): Goods => ({
  ...parcelGoods(line, { state: ShipmentState.notShipped }, order),
  quantity: line.quantity,
  result: found(line),
})

/** What lines of after-sales say of the product as it is now. */
const today = ({ store = 1, isInvalid, isJs }: Pick<RefundProduct, 'store' | 'isInvalid' | 'isJs'>) => ({
  badge: isJs ? orderTypeNames[OrderType.timely] : undefined,
  isOff: store <= 0 || isInvalid,
})

/** Goods that can be given back. */
export const returnableGoods = (line: ShipmentLine, order: { orderType?: number }): Goods => ({
  ...parcelGoods(line, { state: ShipmentState.onItsWay }, order),
  ...today(line),
  quantity: line.shouldQuantity,
  returned: undefined,
  result: undefined,
})

/** Goods of an after-sales request. */
export const refundGoods = (line: RefundProduct): Goods => ({
  pic: fromJson<{ pic?: string }>(line.history)?.pic ?? line.pic,
  title: line.productName,
  specs: specsText(listFromJson<Specification>(line.specs)),
  price: line.payMoney,
  points: line.integral || undefined,
  quantity: line.refundStock,
  result: found(line),
  ...today(line),
})

/** The same for whoever decides on the request. */
export const reviewedGoods = (product: ReviewedProduct): Goods => ({
  pic: product.image,
  title: product.title,
  specs: specsText(product.specsList),
  price: product.money,
  quantity: product.quantity,
  result: found(product.appraisalDeliverExtend),
})
