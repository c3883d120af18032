/** Who takes part in an order, and what each of them sees of it. */
import { DeliveryMode } from '../../src/types/shop'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import { freight, goodsMoney, isAppraised } from './amounts'
import { type Amounts, lineOf, type ShopOrder } from './orders'
import { stateOf } from './orderState'
import type { Pieces } from './parcels'
import { type Refund, standing } from './refunds'
import { freePieces } from './whatIsLeft'
import { appraisalCentre } from './appraisalCentre'

/** Whether somebody works at the store of an order, or runs the small shop in which it was placed. */
export const isStaffOf = (
  { listMerchant = [], listShopBase = [] }: Account,
  { merchantId, shopId }: Pick<ShopOrder, 'merchantId' | 'shopId'>,
) => listMerchant.some(({ id }) => id === merchantId) || listShopBase.some(({ id }) => id === shopId)

const soldBy = ({ lines }: ShopOrder, supplier: number) => lines.filter(({ goods }) => goods.supplierId === supplier)
const piecesOf = <Of extends Pieces>(order: ShopOrder, supplier: number, pieces: Of[]) =>
  pieces.filter((it) => lineOf(order, it).goods.supplierId === supplier)

/** What each supplier counts for where a sum is shared. */
type Weight = (supplier: number) => number
const costOf =
  (order: ShopOrder, pieces: Pieces[]): Weight =>
  (supplier) =>
    total(piecesOf(order, supplier, pieces).map((it) => it.quantity * lineOf(order, it).price))

/** A supplier's share of a sum. What one loses by rounding falls on a later one, so that all together are the sum. */
function share(order: ShopOrder, supplier: number, sum: number, weight: Weight): number {
  const suppliers = [...new Set(order.lines.map(({ goods }) => goods.supplierId))]
  const weights = suppliers.map(weight)
  const upTo = (end: number) => Math.round((sum * total(weights.slice(0, end))) / (total(weights) || 1))
  const index = suppliers.indexOf(supplier)
  return upTo(index + 1) - upTo(index)
}

type Fee = 'post' | 'appraisalPost' | 'defects' | 'authenticity'
const feesIn = ({ post, appraisalPost, defects, authenticity }: Pick<Amounts, Fee>) =>
  post + appraisalPost + defects + authenticity

/** Appraisals are paid by the record. */
function feesOf(order: ShopOrder, supplier: number): Pick<Amounts, Fee> {
  const { amounts, mode, address, isAppraisal } = order
  const records: Weight = (of) => total(soldBy(order, of).map((it) => (isAppraised(it) ? it.quantity : 0)))
  const isSent = mode !== DeliveryMode.pickup
  return {
    ...(isSent ? freight(soldBy(order, supplier), address, isAppraisal) : { post: 0, appraisalPost: 0 }),
    defects: share(order, supplier, amounts.defects, records),
    authenticity: share(order, supplier, amounts.authenticity, records),
  }
}

/** What of a refund is for goods. */
const goodsIn = ({ money, fees }: Refund) => money - fees

/** What was asked back of a supplier. Who alone decides on a request reads all that it brings. */
function refundsOf(order: ShopOrder, supplier: number): Refund[] {
  return order.refunds.flatMap((refund) => {
    const pieces = piecesOf(order, supplier, refund.pieces)
    if (pieces.length === 0) return []
    if (pieces.length === refund.pieces.length) return [refund]
    const fees = share(order, supplier, refund.fees, (of) => feesIn(feesOf(order, of)))
    const goods = share(order, supplier, goodsIn(refund), costOf(order, refund.pieces))
    return [{ ...refund, pieces, fees, money: goods + fees }]
  })
}

/** What a supplier gets of the payment. Whoever gives something back gets its full price: the coupon stays with what is kept. */
function amountsOf(order: ShopOrder, supplier: number): Amounts {
  const { amounts, refunds, payTime } = order
  const lines = soldBy(order, supplier)
  const returned = (of: Refund[]) => total(standing(of).map(goodsIn))
  const kept = payTime ? freePieces(order) : order.lines.map(({ id, quantity }) => ({ lineId: id, quantity }))
  const rest = amounts.goods - amounts.discount - returned(refunds)
  const paid = returned(refundsOf(order, supplier)) + share(order, supplier, rest, costOf(order, kept))

  const goods = goodsMoney(lines)
  const fees = feesOf(order, supplier)
  const points = total(lines.map(({ goods: { integral = 0 }, quantity }) => integral * quantity))
  return { ...fees, points, wallet: 0, offline: 0, goods, discount: goods - paid, due: paid + feesIn(fees) }
}

/**
 * What a supplier has sold in an order: their own lines, parcels and requests, and the sums for these. Appraised goods go
 * to the appraisal, and their supplier never learns where they travel on.
 */
function soldPart(order: Row<ShopOrder>, supplier: number): Row<ShopOrder> {
  const lines = soldBy(order, supplier)
  const parcels = order.parcels.filter(({ supplierId }) => supplierId === supplier)
  const isForAppraisal = order.isAppraisal > 0 && lines.some(isAppraised)
  const receiver = isForAppraisal && order.mode !== DeliveryMode.pickup ? appraisalCentre : {}
  if (lines.length === order.lines.length) return { ...order, ...receiver }
  const own = { lines, parcels, refunds: refundsOf(order, supplier), amounts: amountsOf(order, supplier) }
  const part = { ...order, ...receiver, ...own }
  return { ...part, isAppraisal: isForAppraisal ? order.isAppraisal : 0, state: stateOf(part) }
}

/** What somebody has sold, each order as far as it is theirs; the latest first. */
export function soldOrders({ orders }: World, { supplierId }: Account): Row<ShopOrder>[] {
  if (!supplierId) return []
  return orders
    .all()
    .filter(({ lines }) => lines.some(({ goods }) => goods.supplierId === supplierId))
    .filter(({ hiddenFrom = [] }) => !hiddenFrom.includes(supplierId))
    .map((order) => soldPart(order, supplierId))
    .reverse()
}

/** An order as the acting user may see it: the buyer and the staff of its store all of it, a seller their part. */
export function visibleOrder(asked: Asked, field = 'id'): Row<ShopOrder> {
  return orderFor(asked, asked.number(field))
}
export function orderFor(asked: Asked, id: number): Row<ShopOrder> {
  const user = asked.signedIn()
  const order = asked.world.orders.get(id)
  if (order.userId === user.id || isStaffOf(user, order)) return order
  const part = soldPart(order, user.supplierId ?? 0)
  if (part.lines.length === 0) throw new Refusal('该订单不存在')
  return part
}
