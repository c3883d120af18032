/** After-sales requests, from the asking to the money. */
import { RefundState, RefundType } from '../../src/types/refund'
import { Refusal } from '../answer'
import { total } from '../shop/products'
import type { World } from '../world'
import { returnBalances } from './balances'
import { lineOf, type OrderedLine, partId, type ShopOrder } from './orders'
import { remaining } from './orderState'
import type { Pieces } from './parcels'
import { claimed, claims, hasEnded, type Refund, standing } from './refunds'

/** Only a difference in price comes with its amount. */
type Request = Pick<Refund, 'type' | 'method' | 'parcelId' | 'pieces'> & Partial<Pick<Refund, 'money'>>

/** The sum of something over some pieces. */
const sumOf = (order: ShopOrder, pieces: Pieces[], each: (line: OrderedLine) => number) =>
  total(pieces.map((it) => it.quantity * each(lineOf(order, it))))

/** Whether a request is about the whole order, or about the last goods of one that has never left. */
const isAboutAll = ({ lines, parcels, refunds }: ShopOrder, request: Request) =>
  request.parcelId === undefined ||
  (parcels.every(({ shippedAt }) => !shippedAt) &&
    lines.every(({ id, quantity }) => quantity <= claimed([...claims(refunds), request], id)))

/** What goods have cost comes back, but never more than is left of what was paid for all; with the whole order, the fees too. */
function worth(order: ShopOrder, request: Request): Pick<Refund, 'money' | 'fees'> {
  const { amounts, refunds } = order
  if (request.type === RefundType.difference) return { money: request.money ?? 0, fees: 0 }
  const earlier = standing(refunds)
  const goodsLeft = Math.max(
    0,
    amounts.goods - amounts.discount - total(earlier.map(({ money, fees }) => money - fees)),
  )
  if (!isAboutAll(order, request)) {
    const cost = sumOf(order, request.pieces, ({ price }) => price)
    return { money: Math.min(cost, goodsLeft), fees: 0 }
  }
  const money = amounts.due + amounts.wallet + amounts.offline - total(earlier.map((it) => it.money))
  return { money, fees: money - goodsLeft }
}

export function askRefund({ orders }: World, orderId: number, request: Request, time = new Date()): Refund {
  const order = orders.get(orderId)
  const refund: Refund = {
    ...request,
    ...worth(order, request),
    id: partId(orderId, order.refunds.length),
    steps: [{ state: RefundState.asked, time }],
  }
  orders.change(orderId, { refunds: [...order.refunds, refund] })
  return refund
}

/** Takes a request a step further. With the last one money, points and goods go back. */
export function moveRefund(world: World, id: number, state: number, time = new Date()) {
  const { order, refund } = world.orders.refund(id)
  if (hasEnded(refund)) throw new Refusal('该售后申请已结束')
  const moved = { ...refund, steps: [...refund.steps, { state, time }] }
  world.orders.change(order.id, { refunds: order.refunds.map((it) => (it.id === id ? moved : it)) })
  if (state === RefundState.refunded) payBack(world, refund, time)
}

function payBack(world: World, { id, type, parcelId, pieces, money }: Refund, time: Date) {
  const { order } = world.orders.refund(id)
  const points = sumOf(order, pieces, ({ goods }) => goods.integral ?? 0)
  returnBalances(world, order, '订单退款', { money, points, time })
  if (type === RefundType.difference) return
  for (const parcel of order.parcels.filter((it) => !parcelId || it.id === parcelId)) {
    for (const it of parcelId ? pieces : parcel.pieces) {
      const { goods, skuId } = lineOf(order, it)
      if (!parcel.shippedAt) world.products.hold(goods.id, skuId, -it.quantity)
      else if (type === RefundType.goods) world.products.takeBack(goods.id, skuId, it.quantity)
    }
  }
  if (remaining(order).length === 0) for (const coupon of order.couponIds) world.coupons.mark(coupon, false)
}
