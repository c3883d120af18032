/** How an order gets from the payment to the buyer. What sellers and stores do, they do by themselves after a few seconds. */
import { ActivityType } from '../../src/types/cart'
import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundType } from '../../src/types/refund'
import { DeliveryMode, OtcFlag } from '../../src/types/shop'
import { Refusal } from '../answer'
import { serverConfig } from '../operator/samples/operator'
import { isPlayed } from '../selling/played'
import { yuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import { settleCommissions } from '../wallet/commissions'
import { settlePoints } from '../wallet/earnedPoints'
import type { World } from '../world'
import { isAppraised } from './amounts'
import { returnBalances } from './balances'
import { lineOf, partId, type ShopOrder } from './orders'
import { remaining } from './orderState'
import type { Parcel } from './parcels'
import { isHeldBack } from './refunds'
import { askRefund } from './refundSteps'

/** Seconds until the next of them acts. */
const SOON = 6
const DAY = 86_400
/** A parcel of the samples takes days, one that somebody waits for moves while they look. */
const PACE = 0.2

const { unpaid, toShip, toPickUp, shipped, received, cancelled, toPrescribe } = OrderState
const { notShipped, onItsWay, signedFor, completed } = ShipmentState

/**
 * Does something later, unless the order has left that state by then. While goods are in after-sales it waits; where it is
 * about one parcel, only for those in there.
 */
function later(world: World, id: number, state: number, act: () => void, { seconds = SOON, parcel }: Plan = {}) {
  world.agenda.later(seconds, () => {
    const order = world.orders.get(id)
    if (isHeldBack(order.refunds, parcel)) later(world, id, state, act, { parcel })
    else if (order.state === state) act()
  })
}
interface Plan {
  seconds?: number
  parcel?: number
}

/** Lets the buyer pay; whoever doesn't loses the order after a while. */
export function awaitPayment(world: World, id: number, minutes = Infinity, onPaid?: () => void) {
  const { userId, lines, amounts } = world.orders.get(id)
  const title = lines.length > 1 ? `${lines[0]!.goods.title} 等${lines.length}件商品` : lines[0]!.goods.title
  world.payments.owe({
    id: String(id),
    payer: userId,
    title,
    amount: amounts.due,
    onPaid: () => {
      orderPaid(world, id)
      onPaid?.()
    },
  })
  later(world, id, unpaid, () => cancelOrder(world, id), { seconds: minutes * 60 })
}

/** The goods of each supplier make a parcel. */
function pack({ id, lines, isAppraisal }: Row<ShopOrder>): Parcel[] {
  const suppliers = [...new Set(lines.map(({ goods }) => goods.supplierId))]
  return suppliers.map((supplierId, index) => {
    const own = lines.filter(({ goods }) => goods.supplierId === supplierId)
    return {
      id: partId(id, index),
      supplierId,
      pieces: own.map(({ id: lineId, quantity }) => ({ lineId, quantity })),
      state: notShipped,
      appraisal: isAppraisal && own.some(isAppraised) ? 'underWay' : undefined,
    }
  })
}

export function orderPaid(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  const needsPrescription = order.lines.some(({ goods }) => goods.isOtc === OtcFlag.prescription)
  // What a team has bought waits until it is complete.
  const halt = needsPrescription ? toPrescribe : isInTeam(world, order) ? toShip : undefined
  world.orders.change(id, { halt, payTime: time, parcels: pack(order) })
  if (!halt) start(world, id)
}

const isInTeam = ({ parties, activities }: World, { partyId }: ShopOrder) =>
  activities.find(parties.find(partyId)?.activityId)?.type === ActivityType.team

/** The team of a paid order is complete. */
export function startParcels(world: World, id: number) {
  world.orders.change(id, { halt: undefined })
  start(world, id)
}

/** Nothing keeps the parcels any more: who sends them begins. */
function start(world: World, id: number) {
  const { parcels, mode } = world.orders.get(id)
  if (mode === DeliveryMode.pickup) later(world, id, toShip, () => makeReady(world, id))
  else for (const parcel of parcels) prepare(world, id, parcel)
}

/** The doctor has prescribed the drugs; a pharmacist looks at it once more before they are sent. */
export function prescribe(world: World, id: number) {
  world.orders.change(id, { halt: OrderState.prescriptionInReview, reasons: undefined })
  later(world, id, OrderState.prescriptionInReview, () => {
    world.orders.change(id, { halt: undefined })
    start(world, id)
  })
}

/** The supplier of a parcel sends it to the buyer, or to the appraisal. */
function prepare(world: World, order: number, { id, appraisal, supplierId }: Parcel) {
  const send = appraisal ? reportAppraisal : shipParcel
  if (isPlayed(world, 'ship', { supplier: supplierId }))
    later(world, order, toShip, () => send(world, id), { parcel: id })
}

/** Good copies come from the sample sellers, so every appraisal ends well; the buyer decides all the same. */
export function reportAppraisal({ orders }: World, parcelId: number) {
  const { order, parcel } = orders.parcel(parcelId)
  const { id } = order
  const result = { id, outcome: 1, outcomeName: '正品', flawOutcomeName: '与描述一致', appraisalNumber: `JD${id}` }
  const isInside = (line: number) => parcel.pieces.some(({ lineId }) => lineId === line)
  orders.change(id, {
    lines: order.lines.map((line) => (isInside(line.id) && isAppraised(line) ? { ...line, result } : line)),
  })
  orders.changeParcel(parcelId, { appraisal: 'reported' })
}
export function acceptAppraisal(world: World, parcelId: number) {
  const { id } = world.orders.changeParcel(parcelId, { appraisal: 'accepted' })
  later(world, id, toShip, () => shipParcel(world, parcelId), { parcel: parcelId })
}
/** Whoever doesn't like what the appraisal has found asks for the money back. */
export function refuseAppraisal(world: World, parcelId: number) {
  const { order, parcel } = world.orders.parcel(parcelId)
  const ofParcel = order.parcels.length > 1 ? parcelId : undefined
  askRefund(world, order.id, { type: RefundType.money, parcelId: ofParcel, pieces: parcel.pieces })
}

function leaveHouse({ products }: World, order: ShopOrder, parcel: Parcel) {
  for (const pieces of parcel.pieces) {
    const { goods, skuId } = lineOf(order, pieces)
    products.ship(goods.id, skuId, pieces.quantity)
  }
}

/** When its last parcel has left, the order counts as received after some days. What was paid back stays in the house. */
export function shipParcel(world: World, parcelId: number, time = new Date(), pace = PACE) {
  const { order } = world.orders.parcel(parcelId)
  if (order.halt) throw new Refusal('该订单还未成团，暂不能发货')
  const parcel = remaining(order).find((it) => it.id === parcelId)
  if (!parcel) return
  leaveHouse(world, order, parcel)
  const { id, state } = world.orders.changeParcel(parcelId, { state: onItsWay, shippedAt: time, pace })
  const days = Number(serverConfig.after_shipment_order_completion_time)
  if (state === shipped) later(world, id, shipped, () => receive(world, id), { seconds: days * DAY })
}

/** The goods wait at the store for the buyer. */
export function makeReady(world: World, id: number) {
  const { parcels, merchantId, shopId } = world.orders.get(id)
  world.orders.change(id, { parcels: parcels.map((it) => ({ ...it, state: onItsWay })) })
  if (isPlayed(world, 'hand over', { store: shopId ?? merchantId }))
    later(world, id, toPickUp, () => handOver(world, id))
}
export function handOver(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  for (const parcel of remaining(order)) leaveHouse(world, order, parcel)
  world.orders.change(id, { parcels: order.parcels.map((it) => ({ ...it, state: signedFor, shippedAt: time })) })
}

/** The buyer has everything. */
export function receive(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  if (order.state !== shipped && order.state !== received) throw new Refusal('该订单当前不能确认收货')
  for (const parcel of remaining(order)) if (parcel.state !== completed) receiveParcel(world, parcel.id, time)
}
/** The buyer has one parcel; with the last one the order is completed. */
export function receiveParcel(world: World, parcelId: number, time = new Date()) {
  const { parcel } = world.orders.parcel(parcelId)
  if (!parcel.shippedAt || parcel.state === completed) throw new Refusal('该包裹当前不能确认收货')
  const order = world.orders.changeParcel(parcelId, { state: completed })
  if (order.state === OrderState.completed) recordSales(world, order, time)
  settleCommissions(world, order.id, time)
  settlePoints(world, order.id, time)
}

/** What copies have sold for shows on the pages of their versions. */
function recordSales({ sales }: World, { lines }: ShopOrder, time: Date) {
  for (const { goods, price } of lines) {
    const { recordRatingName = '', coatRatingName = '' } = goods.terms
    if (!goods.recordLibraryId) continue
    const sold = {
      createDate: timeText(time),
      price: yuan(price),
      recordName: recordRatingName,
      coatName: coatRatingName,
    }
    sales.add(goods.recordLibraryId, sold)
  }
}

/** An unpaid order ends, and gives back all that it has taken. */
export function cancelOrder(world: World, id: number) {
  const order = world.orders.get(id)
  if (order.state !== unpaid) throw new Refusal('该订单已支付，不能取消')
  world.payments.withdraw(String(id))
  for (const { goods, skuId, quantity } of order.lines) world.products.hold(goods.id, skuId, -quantity)
  for (const coupon of order.couponIds) world.coupons.mark(coupon, false)
  world.offers.release(id)
  returnBalances(world, order, '订单取消退回')
  world.orders.change(id, { halt: cancelled })
}
