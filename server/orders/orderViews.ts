/** What buyers, sellers and the staff of stores can see of an order. */
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import { shippingCosts, totalPrice, canBeAppraised } from './amounts'
import { type Amounts, lineOf, type ShopOrder } from './orders'
import { stateOf } from './orderState'
import type { ParcelItem } from './parcels'
import { type Refund, openOrPaidRefunds } from './refunds'
import { refundableItems } from './remainingGoods'
import { appraisalCentre } from './appraisalCentre'

/** Whether the account works at the order's store or runs the small shop where it was placed. */
export const isStaffOf = (
  { listMerchant = [], listShopBase = [] }: Account,
  { merchantId, shopId }: Pick<ShopOrder, 'merchantId' | 'shopId'>,
) => listMerchant.some(({ id }) => id === merchantId) || listShopBase.some(({ id }) => id === shopId)

const linesOf = ({ lines }: ShopOrder, supplierId: number) =>
  lines.filter(({ goods }) => goods.supplierId === supplierId)
const itemsOf = <Item extends ParcelItem>(order: ShopOrder, supplierId: number, items: Item[]) =>
  items.filter((it) => lineOf(order, it).goods.supplierId === supplierId)

/** Returns a supplier's weight when an amount is split between the order's suppliers. */
type Weight = (supplierId: number) => number
const weightByPrice =
  (order: ShopOrder, items: ParcelItem[]): Weight =>
  (supplierId) =>
    total(itemsOf(order, supplierId, items).map((it) => it.quantity * lineOf(order, it).price))

/** Returns a supplier's share of an amount. Cumulative rounding ensures that all shares add up to the amount. */
function supplierShare(order: ShopOrder, supplierId: number, amount: number, weight: Weight): number {
  const suppliers = [...new Set(order.lines.map(({ goods }) => goods.supplierId))]
  const weights = suppliers.map(weight)
  const cumulativeShare = (end: number) => Math.round((amount * total(weights.slice(0, end))) / (total(weights) || 1))
  const index = suppliers.indexOf(supplierId)
  return cumulativeShare(index + 1) - cumulativeShare(index)
}

type Fee = 'postage' | 'appraisalPostage' | 'defectCheckFee' | 'authenticityCheckFee'
const totalFees = ({ postage, appraisalPostage, defectCheckFee, authenticityCheckFee }: Pick<Amounts, Fee>) =>
  postage + appraisalPostage + defectCheckFee + authenticityCheckFee

/** Returns the shipping costs of a supplier's parcel, and a share of the appraisal fees by number of records. */
function feesOf(order: ShopOrder, supplierId: number): Pick<Amounts, Fee> {
  const { amounts, mode, address, appraisalType } = order
  const weightByRecords: Weight = (id) => total(linesOf(order, id).map((it) => (canBeAppraised(it) ? it.quantity : 0)))
  const isShipped = mode !== DeliveryMode.pickup
  return {
    ...(isShipped
      ? shippingCosts(linesOf(order, supplierId), address, appraisalType)
      : { postage: 0, appraisalPostage: 0 }),
    defectCheckFee: supplierShare(order, supplierId, amounts.defectCheckFee, weightByRecords),
    authenticityCheckFee: supplierShare(order, supplierId, amounts.authenticityCheckFee, weightByRecords),
  }
}

/** Part of a refund that is for goods, without shipping and fees. */
const goodsAmount = ({ money, fees }: Refund) => money - fees

/**
 * Returns a supplier's part of the after-sales requests. If a request concerns no other supplier, it includes the full
 * amount.
 */
function refundsOf(order: ShopOrder, supplierId: number): Refund[] {
  return order.refunds.flatMap((refund) => {
    const items = itemsOf(order, supplierId, refund.items)
    if (items.length === 0) return []
    if (items.length === refund.items.length) return [refund]
    const fees = supplierShare(order, supplierId, refund.fees, (id) => totalFees(feesOf(order, id)))
    const goods = supplierShare(order, supplierId, goodsAmount(refund), weightByPrice(order, refund.items))
    return [{ ...refund, items, fees, money: goods + fees }]
  })
}

/**
 * Calculates a supplier's part of the payment. Refunded goods count with the amount of their refund, and the coupon is
 * split between the goods that the buyer keeps. `due` also includes what the buyer paid from balances.
 */
function amountsOf(order: ShopOrder, supplierId: number): Amounts {
  const { amounts, refunds, payTime } = order
  const lines = linesOf(order, supplierId)
  const refundedForGoods = (requests: Refund[]) => total(openOrPaidRefunds(requests).map(goodsAmount))
  // `refundableItems` counts the items in parcels, which unpaid orders don't have yet.
  const remainingItems = payTime
    ? refundableItems(order)
    : order.lines.map(({ id, quantity }) => ({ lineId: id, quantity }))
  const remainingPayment = amounts.goodsTotal - amounts.discount - refundedForGoods(refunds)
  const paidForGoods =
    refundedForGoods(refundsOf(order, supplierId)) +
    supplierShare(order, supplierId, remainingPayment, weightByPrice(order, remainingItems))

  const goodsTotal = totalPrice(lines)
  const fees = feesOf(order, supplierId)
  const points = total(lines.map(({ goods: { integral = 0 }, quantity }) => integral * quantity))
  return {
    ...fees,
    points,
    wallet: 0,
    offline: 0,
    goodsTotal,
    discount: goodsTotal - paidForGoods,
    due: paidForGoods + totalFees(fees),
  }
}

/**
 * Reduces an order to what a supplier may see: their own lines, parcels, after-sales requests and amounts. For
 * appraised goods, the recipient is the appraisal centre, so that the supplier never sees the buyer's address.
 */
function toSellerView(order: Row<ShopOrder>, supplierId: number): Row<ShopOrder> {
  const lines = linesOf(order, supplierId)
  const parcels = order.parcels.filter((it) => it.supplierId === supplierId)
  const isForAppraisal = order.appraisalType > 0 && lines.some(canBeAppraised)
  const receiver = isForAppraisal && order.mode !== DeliveryMode.pickup ? appraisalCentre : {}
  if (lines.length === order.lines.length) return { ...order, ...receiver }
  const supplierFields = {
    lines,
    parcels,
    refunds: refundsOf(order, supplierId),
    amounts: amountsOf(order, supplierId),
  }
  const sellerView = { ...order, ...receiver, ...supplierFields }
  return { ...sellerView, appraisalType: isForAppraisal ? order.appraisalType : 0, state: stateOf(sellerView) }
}

/**
 * Returns the orders that contain goods of this supplier, reduced to the supplier's part, newest first. Leaves out
 * those that the supplier has deleted.
 */
export function soldOrders({ orders }: World, { supplierId }: Account): Row<ShopOrder>[] {
  if (!supplierId) return []
  return orders
    .all()
    .filter(({ lines }) => lines.some(({ goods }) => goods.supplierId === supplierId))
    .filter(({ hiddenFrom = [] }) => !hiddenFrom.includes(supplierId))
    .map((order) => toSellerView(order, supplierId))
    .reverse()
}

/**
 * Returns an order as the signed-in user may see it: the buyer and the store's staff see all of it, sellers their part.
 * `field` is the name of the request field that contains the order's id.
 */
export function visibleOrder(request: ApiRequest, field = 'id'): Row<ShopOrder> {
  return visibleOrderById(request, request.number(field))
}
export function visibleOrderById(request: ApiRequest, id: number): Row<ShopOrder> {
  const user = request.requireUser()
  const order = request.world.orders.get(id)
  if (order.userId === user.id || isStaffOf(user, order)) return order
  const sellerView = toSellerView(order, user.supplierId ?? 0)
  if (sellerView.lines.length === 0) throw new ApiError('该订单不存在')
  return sellerView
}
