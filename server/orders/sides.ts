/** Who takes part in an order, and what each of them sees of it. */
import { DeliveryMode } from '../../src/types/shop'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import { freight, goodsMoney, isAppraised } from './amounts'
import { type Amounts, lineOf, type ShopOrder } from './orders'
import { stateOf } from './orderState'
import { appraisalCentre } from './samples/appraisalCentre'

/** Whether somebody works at the store of an order, or runs the small shop in which it was placed. */
export const isStaffOf = (
  { listMerchant = [], listShopBase = [] }: Account,
  { merchantId, shopId }: Pick<ShopOrder, 'merchantId' | 'shopId'>,
) => listMerchant.some(({ id }) => id === merchantId) || listShopBase.some(({ id }) => id === shopId)

/** The sums for some lines of an order; fees are by the record, and a coupon counts by what the goods cost. */
function amountsFor({ amounts, lines, mode, address, isAppraisal }: ShopOrder, own: ShopOrder['lines']): Amounts {
  const records = (of: ShopOrder['lines']) => total(of.filter(isAppraised).map(({ quantity }) => quantity))
  const goods = goodsMoney(own)
  const part = (sum: number, share: number, whole: number) => (whole ? Math.round((sum * share) / whole) : 0)
  const way = mode === DeliveryMode.pickup ? { post: 0, appraisalPost: 0 } : freight(own, address, isAppraisal)
  const defects = part(amounts.defects, records(own), records(lines))
  const authenticity = part(amounts.authenticity, records(own), records(lines))
  const discount = part(amounts.discount, goods, amounts.goods)
  const points = total(own.map(({ goods: { integral = 0 }, quantity }) => integral * quantity))
  const due = goods + way.post + way.appraisalPost + defects + authenticity - discount
  return { goods, ...way, defects, authenticity, discount, points, wallet: 0, offline: 0, due }
}

/**
 * What a supplier has sold in an order: their own lines, parcels and requests, and the sums for these. Appraised goods go
 * to the appraisal, and their supplier never learns where they travel on.
 */
export function soldPart(order: Row<ShopOrder>, supplier: number): Row<ShopOrder> {
  const lines = order.lines.filter(({ goods }) => goods.supplierId === supplier)
  const parcels = order.parcels.filter(({ supplierId }) => supplierId === supplier)
  const isForAppraisal = order.isAppraisal > 0 && lines.some(isAppraised)
  const receiver = isForAppraisal && order.mode !== DeliveryMode.pickup ? appraisalCentre : {}
  if (lines.length === order.lines.length) return { ...order, ...receiver }
  const refunds = order.refunds.flatMap((refund) => {
    const pieces = refund.pieces.filter(({ lineId }) => lines.some(({ id }) => id === lineId))
    if (pieces.length === refund.pieces.length) return [refund]
    const cost = total(pieces.map((it) => it.quantity * lineOf(order, it).price))
    return pieces.length > 0 ? [{ ...refund, pieces, money: Math.min(refund.money, cost), fees: 0 }] : []
  })
  const part = { ...order, ...receiver, lines, parcels, refunds, amounts: amountsFor(order, lines) }
  return { ...part, isAppraisal: isForAppraisal ? order.isAppraisal : 0, state: stateOf(part) }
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
