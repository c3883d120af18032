/** How an order gets from the payment to the buyer. What sellers and stores do, they do by themselves after a few seconds. */
import { OrderState, ShipmentState } from '../../src/types/order'
import { DeliveryMode, OtcFlag } from '../../src/types/shop'
import { Refusal } from '../answer'
import { serverConfig } from '../operator/samples/operator'
import { yuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import type { World } from '../world'
import { type Parcel, parcelId, type ShopOrder } from './orders'

/** Seconds until the next of them acts. */
const SOON = 6
const DAY = 86_400
/** A parcel of the samples takes days, one that somebody waits for moves while they look. */
const PACE = 0.2

const { unpaid, toShip, toPickUp, shipped, received, completed, cancelled, toPrescribe, refundAsked, refunded } =
  OrderState
const isPickup = ({ mode }: ShopOrder) => mode === DeliveryMode.pickup

/** Does something later, unless the order has left that state by then. */
function later(world: World, id: number, state: number, act: (order: Row<ShopOrder>) => void, seconds = SOON) {
  world.agenda.later(seconds, () => {
    const order = world.orders.get(id)
    if (order.state === state) act(order)
  })
}

/** Lets the buyer pay; whoever doesn't loses the order after a while. */
export function awaitPayment(world: World, id: number, minutes = Infinity) {
  const { userId, lines, amounts } = world.orders.get(id)
  const title = lines.length > 1 ? `${lines[0]!.goods.title} 等${lines.length}件商品` : lines[0]!.goods.title
  world.payments.owe({
    id: String(id),
    payer: userId,
    title,
    amount: amounts.due,
    onPaid: () => orderPaid(world, id),
  })
  later(world, id, unpaid, () => cancelOrder(world, id), minutes * 60)
}

/** The goods of each supplier make a parcel. */
export function orderPaid(world: World, id: number, time = new Date()) {
  const { lines, isAppraisal } = world.orders.get(id)
  const suppliers = [...new Set(lines.map(({ goods }) => goods.supplierId))]
  const parcels = suppliers.map<Parcel>((supplierId, index) => ({
    id: parcelId(id, index),
    supplierId,
    state: ShipmentState.notShipped,
  }))
  const needsPrescription = lines.some(({ goods }) => goods.isOtc === OtcFlag.prescription)
  const order = world.orders.change(id, { state: needsPrescription ? toPrescribe : toShip, payTime: time, parcels })
  if (isPickup(order)) later(world, id, toShip, () => makeReady(world, id))
  else if (isAppraisal) {
    world.orders.change(id, { stateName: '鉴定中' })
    later(world, id, toShip, () => reportAppraisal(world, id))
  } else later(world, id, toShip, () => shipOrder(world, id))
}

/** Good copies come from the sample sellers, so every appraisal ends well; the buyer decides all the same. */
export function reportAppraisal({ orders }: World, id: number) {
  const { lines } = orders.get(id)
  const result = { id, outcome: 1, outcomeName: '正品', flawOutcomeName: '与描述一致', appraisalNumber: `JD${id}` }
  orders.change(id, {
    isOperate: true,
    stateName: '鉴定完成，待确认',
    lines: lines.map((line) => (line.goods.recordLibraryId ? { ...line, result } : line)),
  })
}
export function acceptAppraisal(world: World, id: number) {
  world.orders.change(id, { isOperate: false, stateName: undefined })
  later(world, id, toShip, () => shipOrder(world, id))
}

function leaveHouse({ products }: World, { lines }: ShopOrder) {
  for (const { goods, skuId, quantity } of lines) products.ship(goods.id, skuId, quantity)
}

export function shipOrder(world: World, id: number, time = new Date(), pace = PACE) {
  const order = world.orders.get(id)
  leaveHouse(world, order)
  const parcels = order.parcels.map((parcel) => ({ ...parcel, state: ShipmentState.onItsWay, shippedAt: time, pace }))
  world.orders.change(id, { state: shipped, stateName: undefined, deliverTime: time, parcels })
  const days = Number(serverConfig.after_shipment_order_completion_time)
  later(world, id, shipped, () => receive(world, id), days * DAY)
}

export function makeReady(world: World, id: number) {
  world.orders.change(id, { state: toPickUp })
  later(world, id, toPickUp, () => handOver(world, id))
}
export function handOver(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  leaveHouse(world, order)
  const parcels = order.parcels.map((parcel) => ({ ...parcel, state: ShipmentState.signedFor }))
  world.orders.change(id, { state: received, deliverTime: time, parcels })
}

/** The buyer has one parcel, or all of them; with the last one the order is completed. */
export function receive(world: World, id: number, parcel?: number) {
  const order = world.orders.get(id)
  if (order.state !== shipped && order.state !== received) throw new Refusal('该订单当前不能确认收货')
  const parcels = order.parcels.map((it) =>
    parcel === undefined || it.id === parcel ? { ...it, state: ShipmentState.completed } : it,
  )
  const isDone = parcels.every(({ state }) => state === ShipmentState.completed)
  world.orders.change(id, { parcels, ...(isDone && { state: completed }) })
  if (isDone) recordSales(world, order)
}

/** What copies have sold for shows on the pages of their versions. */
function recordSales({ sales }: World, { lines }: ShopOrder) {
  for (const { goods, price } of lines) {
    const { recordRatingName = '', coatRatingName = '' } = goods.terms
    if (!goods.recordLibraryId) continue
    const sold = {
      createDate: timeText(new Date()),
      price: yuan(price),
      recordName: recordRatingName,
      coatName: coatRatingName,
    }
    sales.add(goods.recordLibraryId, sold)
  }
}

/** The end of an order that hasn't left the house: it gives back all that it has taken. */
function giveBack(world: World, id: number, title: string) {
  const { lines, couponIds, userId } = world.orders.get(id)
  for (const { goods, skuId, quantity } of lines) world.products.hold(goods.id, skuId, -quantity)
  for (const coupon of couponIds) world.coupons.mark(coupon, false)
  for (const purse of ['wallet', 'offline', 'points'] as const) {
    const change = world.ledger.spentOn(purse, userId, id)
    world.ledger.book(purse, userId, { kind: 'returned', title, reference: String(id), change })
  }
}

export function cancelOrder(world: World, id: number) {
  if (world.orders.get(id).state !== unpaid) throw new Refusal('该订单已支付，不能取消')
  world.payments.withdraw(String(id))
  giveBack(world, id, '订单取消退回')
  world.orders.change(id, { state: cancelled })
}

/** Whoever doesn't like what the appraisal has found gets the money back. */
export function refuseAppraisal(world: World, id: number) {
  const { orders, refunds } = world
  const { userId } = orders.change(id, { isOperate: false, stateName: undefined, state: refundAsked })
  const refund = refunds.add({ userId, orderId: id, refundType: 1, refundState: refundAsked, createDate: new Date() })
  later(world, id, refundAsked, () => {
    giveBack(world, id, '订单退款')
    orders.change(id, { state: refunded })
    refunds.put(refund.id, { ...refund, refundState: refunded })
  })
}
