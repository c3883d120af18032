/** Steps of an after-sales request, from its creation to the refund. */
import { totalPrice, type RefundedOrder, calculateRefund, type RefundAmount } from '../../src/orders/calculateRefund'
import { RefundMethod, RefundState, RefundType } from '../../src/types/refund'
import { ApiError } from '../apiError'
import { total } from '../shop/products'
import { settleEarnings } from '../wallet/commissions'
import { settlePoints } from '../wallet/earnedPoints'
import type { World } from '../world'
import { refundToBalances } from './balances'
import { STEP_DELAY_SECONDS } from './scheduleStep'
import { lineOf, totalPayment, createPartId, type ShopOrder } from './orders'
import type { ParcelItem } from './parcels'
import { isSimulated } from './simulated'
import { goodsRefunds, hasEnded, isBlockedByRefund, type Refund, refundState, openOrPaidRefunds } from './refunds'
import { OTHER_REASON } from './refundOptions'
import { refundableItems, remainingParcels } from './remainingGoods'

/**
 * Data for a new after-sales request. Without `items`, the request covers everything in the parcel or order that isn't
 * in after-sales yet. Without `money`, the amount is calculated.
 */
type NewRefund = Omit<Refund, 'id' | 'items' | 'money' | 'fees' | 'steps' | 'courier' | 'refusalReason'> &
  Partial<Pick<Refund, 'items' | 'money' | 'fees'>>

/** Number of points that a refund returns. Refunds of a price difference return none. */
export const refundedPoints = (order: ShopOrder, { type, items }: Pick<Refund, 'type' | 'items'>) =>
  type === RefundType.difference ? 0 : total(items.map((it) => it.quantity * (lineOf(order, it).goods.integral ?? 0)))

const withPrices = (order: ShopOrder, items: ParcelItem[]) =>
  items.map((it) => ({ price: lineOf(order, it).price, quantity: it.quantity }))

function refundAmount(order: ShopOrder, items: ParcelItem[], isWholeOrder: boolean): RefundAmount {
  const { amounts, parcels } = order
  const earlierRefunds = openOrPaidRefunds(order.refunds)
  const refundedOrder: RefundedOrder = {
    paidTotal: totalPayment(order),
    paidForGoods: amounts.goodsTotal - amounts.discount,
    earlierRefunds: total(earlierRefunds.map(({ money }) => money)),
    earlierGoodsRefunds: total(earlierRefunds.map(({ money, fees }) => money - fees)),
    refundableGoods: withPrices(order, refundableItems(order)),
    hasPendingRequest: isBlockedByRefund(order.refunds),
    hasShipped: parcels.some(({ shippedAt }) => shippedAt),
  }
  return calculateRefund(refundedOrder, withPrices(order, items), isWholeOrder)
}

/**
 * Creates one after-sales request per parcel and splits the refund for all items between them. If there are several,
 * none includes shipping and fees at first, because each can be refused. `addFees` adds them to the last open one.
 */
export function requestRefundPerParcel(world: World, orderId: number, request: NewRefund, items: Refund['items']) {
  const order = world.orders.get(orderId)
  const parcelIds = [...new Set(items.map(({ parcelId }) => parcelId))]
  const amount = refundAmount(order, items, false)
  const fees = parcelIds.length > 1 ? 0 : amount.fees
  let remainingMoney = amount.money - amount.fees + fees
  for (const [index, parcelId] of parcelIds.entries()) {
    const parcelItems = items.filter((it) => it.parcelId === parcelId)
    const isLast = index === parcelIds.length - 1
    const money = isLast ? remainingMoney : Math.min(remainingMoney, totalPrice(withPrices(order, parcelItems)))
    requestRefund(world, orderId, { ...request, parcelId, items: parcelItems, money, fees })
    remainingMoney -= money
  }
}

/** Creates an after-sales request for one parcel, or for the whole order if `parcelId` is missing. */
export function requestRefund(world: World, orderId: number, request: NewRefund, time = new Date()): Refund {
  const order = world.orders.get(orderId)
  const { parcelId, items = refundableItems(order, parcelId), money, fees = 0 } = request
  const refund: Refund = {
    ...request,
    items,
    ...(money === undefined ? refundAmount(order, items, parcelId === undefined) : { money, fees }),
    id: createPartId(orderId, order.refunds.length),
    steps: [{ state: RefundState.requested, time }],
  }
  world.orders.change(orderId, { refunds: [...order.refunds, refund] })
  scheduleSellerStep(world, refund.id)
  return refund
}

/**
 * Advances an after-sales request to the given state. The state `refunded` pays out money and points, and updates the
 * stock.
 */
export function advanceRefund(
  world: World,
  id: number,
  state: RefundState,
  {
    time = new Date(),
    ...fields
  }: Partial<Pick<Refund, 'method' | 'courier' | 'refusalReason'>> & { time?: Date } = {},
) {
  const { order, refund } = world.orders.getRefund(id)
  if (hasEnded(refund)) throw new ApiError('该售后申请已结束')
  world.orders.changeRefund(id, { ...fields, steps: [...refund.steps, { state, time }] })
  if (state === RefundState.refunded) {
    payOutRefund(world, refund, time)
    addFees(world, order.id)
  }
  scheduleSellerStep(world, id)
}

/**
 * Adds shipping and fees to the refund of the last open after-sales request, if all other goods are refunded. If
 * something was shipped, only if the request covers the whole order.
 */
function addFees({ orders }: World, orderId: number) {
  const order = orders.get(orderId)
  const [last, ...others] = goodsRefunds(order.refunds).filter((it) => !hasEnded(it))
  if (!last || others.length > 0) return
  const orderWithoutLast = { ...order, refunds: order.refunds.filter((it) => it !== last) }
  const amount = refundAmount(orderWithoutLast, last.items, last.parcelId === undefined)
  if (amount.fees > last.fees) orders.changeRefund(last.id, amount)
}

/**
 * Returns money and points to the buyer, and unshipped or returned goods to the stock. A full refund also returns the
 * coupons. Refunds of a price difference return only money.
 */
function payOutRefund(world: World, { id, type, items, money }: Refund, time: Date) {
  const { order } = world.orders.getRefund(id)
  refundToBalances(world, order, '订单退款', { money, points: refundedPoints(order, { type, items }), time })
  settleEarnings(world, order.id, time)
  settlePoints(world, order.id, time)
  if (type === RefundType.difference) return
  for (const it of items) {
    const { goods, skuId } = lineOf(order, it)
    const hasShipped = order.parcels.find((parcel) => parcel.id === it.parcelId)?.shippedAt
    // A negative quantity releases the reserved stock.
    if (!hasShipped) world.products.reserve(goods.id, skuId, -it.quantity)
    else if (type === RefundType.goods) world.products.restock(goods.id, skuId, it.quantity)
  }
  if (remainingParcels(order).length > 0) return
  for (const couponId of order.couponIds) world.coupons.setUsed(couponId, false)
}

const { requested, refused, approved, goodsOnTheirWay, goodsReceived, toPay, paying, refunded, cancelled } = RefundState

/** States to which the seller or the payment provider advances an approved after-sales request. */
const nextStates: Partial<Record<RefundState, RefundState>> = {
  [goodsOnTheirWay]: goodsReceived,
  [goodsReceived]: toPay,
  [toPay]: refunded,
  [paying]: refunded,
}
/**
 * Returns the state of an after-sales request after the seller's approval. Goods have to be returned before the refund.
 * `approved` is skipped if the buyer has already chosen a return without a courier, as there is nothing left to enter.
 */
export function stateAfterApproval({
  type,
  method = RefundMethod.byCourier,
}: Pick<Refund, 'type' | 'method'>): RefundState {
  if (type !== RefundType.goods) return toPay
  return method === RefundMethod.byCourier ? approved : goodsOnTheirWay
}

/** Returns the next step that isn't up to the buyer; undefined if the request has ended or is waiting for the buyer. */
function nextSellerStep(refund: Refund): { state: RefundState; refusalReason?: string } | undefined {
  const { reason, photos } = refund
  const state = refundState(refund)
  if (state !== requested) return nextStates[state] ? { state: nextStates[state] } : undefined
  if (reason === OTHER_REASON && !photos)
    return { state: refused, refusalReason: '请说明具体原因，并上传能看清问题的照片' }
  return { state: stateAfterApproval(refund) }
}

/**
 * Whether the server takes the next step: for the platform, the payment provider, or sellers and stores without an
 * account.
 */
function isHandledByServer(world: World, order: ShopOrder, refund: Refund) {
  if (refund.isHandledByPlatform || refundState(refund) === paying) return true
  const parcels = order.parcels.filter(({ id }) => refund.items.some((it) => it.parcelId === id))
  return isSimulated(world, order) && parcels.every(({ supplierId }) => isSimulated(world, { supplier: supplierId }))
}

function scheduleSellerStep(world: World, id: number) {
  const { order, refund } = world.orders.getRefund(id)
  const next = nextSellerStep(refund)
  if (!next || !isHandledByServer(world, order, refund)) return
  world.scheduler.later(STEP_DELAY_SECONDS, () => {
    // The buyer may have cancelled the request in the meantime.
    const isUnchanged = refundState(world.orders.getRefund(id).refund) === refundState(refund)
    if (isUnchanged) advanceRefund(world, id, next.state, next)
  })
}

/**
 * Cancels a request for the buyer. This isn't possible once the seller has received the goods or the refund is being
 * paid, because the buyer could end up with neither goods nor money.
 */
export function cancelRefund(world: World, id: number) {
  const { refund } = world.orders.getRefund(id)
  const state = refundState(refund)
  if (state === paying) throw new ApiError('退款正在支付，不能取消')
  // The states after `goodsReceived` have higher codes.
  if (refund.type === RefundType.goods && state >= goodsReceived && !hasEnded(refund))
    throw new ApiError('卖家已收到退回的商品，不能取消')
  advanceRefund(world, id, cancelled)
}

/** Saves how the buyer returns approved goods. If by courier, `addReturnShipment` follows when the goods are sent. */
export function chooseReturnMethod(world: World, id: number, method: RefundMethod) {
  const { refund } = world.orders.getRefund(id)
  if (refundState(refund) !== approved || refund.method) throw new ApiError('当前不能选择退货方式')
  if (method === RefundMethod.byCourier) world.orders.changeRefund(id, { method })
  else advanceRefund(world, id, goodsOnTheirWay, { method })
}

/** Records that the buyer has sent the goods back by courier. */
export function addReturnShipment(world: World, id: number, courier: NonNullable<Refund['courier']>) {
  const { refund } = world.orders.getRefund(id)
  if (refundState(refund) !== approved || refund.method !== RefundMethod.byCourier)
    throw new ApiError('当前不能填写物流信息')
  advanceRefund(world, id, goodsOnTheirWay, { courier })
}
