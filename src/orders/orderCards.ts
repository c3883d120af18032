/** Converts orders, parcels and after-sales requests to the common format of order lists. */
import { appraisalServices, appraisalFees, isPointsOrder, type LabelledAmount } from './orderAmounts'
import { isInFulfilment } from './orderPhases'
import { stateText } from './orderStates'
import { orderTypeNames } from '@/shop/orderTypes'
import { appraisedGoods, orderGoods, parcelGoods, refundGoods, type Goods } from '@/shop/goodsLines'
import type { Id } from '@/types/account'
import type { Glyph } from '@/assets/glyphs'
import type { Link } from '@/kit/pages'
import type { ShipmentWithOrder, Order, OrderSummary } from '@/types/order'
import type { OrderRefund } from '@/types/refund'
import type { SoldParcel } from '@/types/sales'
import { DeliveryMode } from '@/types/shop'
import { toCents, formatMoney, sumInCents, formatCents, type Amount } from '@/utils/money'

export interface OrderCard {
  /** Id of the order, parcel or after-sales request. */
  id: Id
  orderId: Id
  link: Link
  /** First line of the row, such as the time of the order. */
  heading: string
  /** Delivery method, shown before the heading. */
  icon?: Glyph
  pickupCode?: string
  /** Whether the row shows the pickup code. */
  showsPickupCode?: boolean
  /** Order type. */
  badge?: string
  goods: Goods[]
  amounts: LabelledAmount[]
  appraisalServices?: string
  status?: string
  /** Set only on rows with buttons for the order. */
  order?: Order
  /** Set only if the seller still has to ship this parcel. */
  parcelToShip?: SoldParcel
  /** The buyer has to accept or reject the appraisal result. */
  needsAppraisalDecision?: boolean
}

function priceAmounts(order: OrderSummary, goodsPrice: Amount): LabelledAmount[] {
  const { discountMoney, expressFee } = order
  // For points orders, `discountMoney` is the number of points.
  const points = discountMoney == null ? '' : `${discountMoney}积分+`
  if (isPointsOrder(order)) return [{ label: '合计', text: `${points}￥${formatMoney(goodsPrice)}` }]
  const note = toCents(expressFee) > 0 ? `含运费￥${formatMoney(expressFee)}` : undefined
  const total = { label: '商品总金额', text: `￥${formatCents(sumInCents(goodsPrice, expressFee))}`, note }
  return toCents(discountMoney) > 0 ? [total, { label: '优惠金额', text: `￥${formatMoney(discountMoney)}` }] : [total]
}

const buyerOrderLink = (id: Id, code?: string) => ({ to: 'mine/orderDet/orderDet', query: { id, code } })

const commonFields = (order: OrderSummary, goodsPrice: Amount) =>
  ({
    heading: [order.payTime || order.createDate, '下单'].filter(Boolean).join(' '),
    pickupCode: order.code,
    badge: orderTypeNames[order.orderType],
    amounts: [...priceAmounts(order, goodsPrice), ...appraisalFees(order)],
    appraisalServices: appraisalServices(order),
  }) satisfies Partial<OrderCard>

export const orderCard = (order: Order): OrderCard => ({
  ...commonFields(order, order.money),
  id: order.id,
  orderId: order.id,
  link: buyerOrderLink(order.id, order.code),
  showsPickupCode: order.mode === DeliveryMode.pickup && isInFulfilment(order.state),
  goods: (order.products ?? []).map((product) => orderGoods(product, order)),
  status: stateText(order),
  order,
})

export const parcelCard = (parcel: ShipmentWithOrder): OrderCard => ({
  ...commonFields(parcel, parcel.orderMoney),
  id: parcel.id,
  orderId: parcel.orderId,
  link: buyerOrderLink(parcel.orderId, parcel.code),
  showsPickupCode: parcel.mode === DeliveryMode.pickup,
  // The parcel also contains the fields of its order that `parcelGoods` needs.
  goods: (parcel.extendDTOList ?? []).map((line) => parcelGoods(line, parcel, parcel)),
})
export const appraisalCard = (parcel: ShipmentWithOrder): OrderCard => ({
  ...parcelCard(parcel),
  goods: (parcel.extendDTOList ?? []).map((line) => appraisedGoods(line, parcel)),
  needsAppraisalDecision: parcel.isOperate === 1,
})

export const refundCard = (refund: OrderRefund): OrderCard => ({
  id: refund.id,
  orderId: refund.orderId,
  link: buyerOrderLink(refund.orderId),
  heading: refund.createDate,
  goods: (refund.listRefundProduct ?? []).map(refundGoods),
  amounts: [{ label: '总计', text: `￥${formatMoney(refund.refundMoney)}` }],
  status: refund.stateName,
})
