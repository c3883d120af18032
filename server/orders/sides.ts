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

/** The share of a sum that falls on a part of something. */
const share = (sum: number, part: number, whole: number) => (whole ? Math.round((sum * part) / whole) : 0)
type Fee = 'post' | 'appraisalPost' | 'defects' | 'authenticity'
const feesIn = ({ post, appraisalPost, defects, authenticity }: Pick<Amounts, Fee>) =>
  post + appraisalPost + defects + authenticity

/** Some lines of an order, with what was asked back of them. Fees are by the record. */
function partOf(order: ShopOrder, lines: ShopOrder['lines']): Pick<ShopOrder, 'amounts' | 'refunds'> {
  const { amounts, mode, address, isAppraisal } = order
  const isOwn = ({ lineId }: Pieces) => lines.some(({ id }) => id === lineId)
  const costOf = (pieces: Pieces[]) => total(pieces.map((it) => it.quantity * lineOf(order, it).price))
  const records = (of: ShopOrder['lines']) => total(of.filter(isAppraised).map(({ quantity }) => quantity))

  const goods = goodsMoney(lines)
  const way = mode === DeliveryMode.pickup ? { post: 0, appraisalPost: 0 } : freight(lines, address, isAppraisal)
  const defects = share(amounts.defects, records(lines), records(order.lines))
  const authenticity = share(amounts.authenticity, records(lines), records(order.lines))
  const points = total(lines.map(({ goods: { integral = 0 }, quantity }) => integral * quantity))
  const own = { ...way, defects, authenticity, points, wallet: 0, offline: 0 }

  const refunds = order.refunds.flatMap((refund) => {
    const pieces = refund.pieces.filter(isOwn)
    if (pieces.length === 0) return []
    const fees = share(refund.fees, feesIn(own), feesIn(amounts))
    return [{ ...refund, pieces, fees, money: fees + share(goodsIn(refund), costOf(pieces), costOf(refund.pieces)) }]
  })
  // Whoever gives something back gets its full price: the coupon stays with what is kept.
  const returned = (of: Refund[]) => total(standing(of).map(goodsIn))
  const kept = order.payTime ? freePieces(order) : order.lines.map(({ id, quantity }) => ({ lineId: id, quantity }))
  const rest = amounts.goods - amounts.discount - returned(order.refunds)
  const paid = returned(refunds) + share(rest, costOf(kept.filter(isOwn)), costOf(kept))
  return { refunds, amounts: { ...own, goods, discount: goods - paid, due: paid + feesIn(own) } }
}
/** What of a refund is for goods. */
const goodsIn = ({ money, fees }: Refund) => money - fees

/**
 * What a supplier has sold in an order: their own lines, parcels and requests, and the sums for these. Appraised goods go
 * to the appraisal, and their supplier never learns where they travel on.
 */
function soldPart(order: Row<ShopOrder>, supplier: number): Row<ShopOrder> {
  const lines = order.lines.filter(({ goods }) => goods.supplierId === supplier)
  const parcels = order.parcels.filter(({ supplierId }) => supplierId === supplier)
  const isForAppraisal = order.isAppraisal > 0 && lines.some(isAppraised)
  const receiver = isForAppraisal && order.mode !== DeliveryMode.pickup ? appraisalCentre : {}
  if (lines.length === order.lines.length) return { ...order, ...receiver }
  const part = { ...order, ...receiver, lines, parcels, ...partOf(order, lines) }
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
