/**
 * Steps of a parcel on its way to the buyer. For suppliers and stores without an account, the server performs them
 * after a few seconds.
 */
import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundType } from '../../src/types/refund'
import { ApiError } from '../apiError'
import { serverConfig } from '../operator/settings'
import { toYuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import { settleEarnings } from '../wallet/commissions'
import { settlePoints } from '../wallet/earnedPoints'
import type { World } from '../world'
import { canBeAppraised } from './amounts'
import { scheduleStep } from './scheduleStep'
import { lineOf, createPartId, type ShopOrder } from './orders'
import { checkState, stateError } from './orderState'
import type { Carrier, Parcel, ParcelItem } from './parcels'
import { isSimulated } from './simulated'
import { isBlockedByRefund } from './refunds'
import { requestRefund } from './refundSteps'
import { linesAfterRefunds, remainingParcels } from './remainingGoods'

const DAY_SECONDS = 86_400
/**
 * Minutes between tracking updates: short, so that progress is visible while testing. Sample orders use a realistic
 * pace.
 */
const TRACKING_INTERVAL_MINUTES = 0.2

const { toShip, toPickUp, shipped, received } = OrderState

/**
 * Ships the parcel to the buyer or the appraisal centre, unless the supplier or the store's staff can do it in the app.
 */
export function startAutomaticShipping(
  world: World,
  { id: orderId, merchantId, shopId }: Row<ShopOrder>,
  parcel: Parcel,
) {
  const { id, appraisalState, supplierId } = parcel
  if (!isSimulated(world, { supplier: supplierId }) || !isSimulated(world, { merchantId, shopId })) return
  if (appraisalState) sendToAppraisal(world, id)
  else shipSoon(world, orderId, id)
}
/** Ships the parcel to the buyer after a few seconds, unless it was refunded or shipped in the meantime. */
function shipSoon(world: World, orderId: number, parcelId: number) {
  const isStillUnshipped = () =>
    remainingParcels(world.orders.get(orderId)).some(
      ({ id, state }) => id === parcelId && state === ShipmentState.notShipped,
    )
  scheduleStep(world, orderId, toShip, () => isStillUnshipped() && shipParcel(world, parcelId), { parcelId })
}

/**
 * Throws if the order can't be shipped yet, or if an open after-sales request covers the parcel. Without `parcelId`,
 * any open request of the order counts.
 */
function checkNotBlocked(order: ShopOrder, parcelId?: number) {
  // As a blocking state, `toShip` means that the buying team is incomplete.
  if (order.blockingState === toShip) throw new ApiError('该订单还未成团，暂不能发货')
  if (order.blockingState) throw stateError(order, '发货')
  if (isBlockedByRefund(order.refunds, parcelId)) throw new ApiError('该订单有售后申请待处理，请先处理售后')
}

/** Returns a parcel that can still be changed or shipped, without its refunded items. Throws if there is none. */
function getUnshippedParcel(world: World, parcelId: number) {
  const { order, parcel } = world.orders.getParcel(parcelId)
  checkNotBlocked(order, parcelId)
  const remaining = remainingParcels(order).find((it) => it.id === parcelId)
  if (!remaining) throw new ApiError('该包裹的商品已退款，无需发货')
  if (parcel.state !== ShipmentState.notShipped) throw new ApiError('该包裹已发货，请勿重复操作')
  return { order, parcel: remaining }
}

/** Sends a parcel from the seller to the appraisal centre, which reports its result after a few seconds. */
export function sendToAppraisal(world: World, parcelId: number, carrier: Carrier = {}, sentAt = new Date()) {
  const { order, parcel } = getUnshippedParcel(world, parcelId)
  if (parcel.appraisalState !== 'underWay' || parcel.appraisalShipment) throw new ApiError('该包裹已寄往鉴定中心')
  world.orders.changeParcel(parcelId, { appraisalShipment: { ...carrier, sentAt } })
  scheduleStep(world, order.id, toShip, () => reportAppraisal(world, parcelId), { parcelId })
}
/** Records the appraisal result, which is always positive. The buyer still has to accept it. */
export function reportAppraisal({ orders }: World, parcelId: number) {
  const { order, parcel } = orders.getParcel(parcelId)
  const { id } = order
  const lines = order.lines.map((line) => {
    const isInParcel = parcel.items.some(({ lineId }) => lineId === line.id)
    if (!isInParcel || !canBeAppraised(line)) return line
    const productName = line.goods.title
    const result = { id, outcome: 1, outcomeName: '正品', flawOutcomeName: '与描述一致', appraisalNumber: `JD${id}` }
    return { ...line, appraisalResult: { ...result, productName } }
  })
  orders.change(id, { lines })
  orders.changeParcel(parcelId, { appraisalState: 'reported' })
}
export function acceptAppraisal(world: World, parcelId: number) {
  const order = world.orders.changeParcel(parcelId, { appraisalState: 'accepted' })
  shipSoon(world, order.id, parcelId)
}
export function refuseAppraisal(world: World, parcelId: number) {
  const { order } = world.orders.getParcel(parcelId)
  const isOnlyParcel = order.parcels.length === 1
  requestRefund(world, order.id, {
    type: RefundType.money,
    // Without a parcel, the request covers the whole order, including shipping and fees.
    parcelId: isOnlyParcel ? undefined : parcelId,
    isHandledByPlatform: true,
  })
}

function deductStock({ products }: World, order: ShopOrder, parcel: Parcel) {
  for (const item of parcel.items) {
    const { goods, skuId } = lineOf(order, item)
    products.ship(goods.id, skuId, item.quantity)
  }
}

interface Shipping {
  time?: Date
  trackingIntervalMinutes?: number
  carrier?: Carrier
}

/**
 * Ships the parcel to the buyer, without its refunded items. Some days after the last parcel has been shipped, the
 * order is completed automatically.
 */
export function shipParcel(
  world: World,
  parcelId: number,
  { time = new Date(), trackingIntervalMinutes = TRACKING_INTERVAL_MINUTES, carrier }: Shipping = {},
) {
  const { order, parcel } = getUnshippedParcel(world, parcelId)
  if (parcel.appraisalState && parcel.appraisalState !== 'accepted') throw new ApiError('该包裹需先寄往鉴定中心')
  deductStock(world, order, parcel)
  const fields = { state: ShipmentState.onItsWay, shippedAt: time, trackingIntervalMinutes, carrier }
  const { id, state } = world.orders.changeParcel(parcelId, fields)
  const days = Number(serverConfig.after_shipment_order_completion_time)
  if (state === shipped)
    scheduleStep(world, id, shipped, () => receiveOrder(world, id), { seconds: days * DAY_SECONDS })
}

/** Moves items of a parcel into a new one. Refunded items stay in the original parcel. */
export function splitParcel(world: World, parcelId: number, movedItems: ParcelItem[]) {
  const { order, parcel } = getUnshippedParcel(world, parcelId)
  if (parcel.appraisalState) throw new ApiError('鉴定商品不能拆单')
  const movedQuantity = ({ lineId }: ParcelItem) => movedItems.find((it) => it.lineId === lineId)?.quantity ?? 0
  const isInParcel = movedItems.every(({ lineId }) => parcel.items.some((it) => it.lineId === lineId))
  const isQuantityValid = parcel.items.every(
    (it) => Number.isInteger(movedQuantity(it)) && movedQuantity(it) >= 0 && movedQuantity(it) <= it.quantity,
  )
  if (!isInParcel || !isQuantityValid) throw new ApiError('发货单已变化，请重新选择拆分数量')
  if (parcel.items.every((it) => movedQuantity(it) === 0)) throw new ApiError('请输入要拆分的数量')
  if (parcel.items.every((it) => movedQuantity(it) === it.quantity)) throw new ApiError('拆单数量与当前发货表数量一致')
  // `parcel` lacks the refunded items, so the items that stay are calculated from the stored parcel.
  const remainingItems = world.orders
    .getParcel(parcelId)
    .parcel.items.map((it) => ({ ...it, quantity: it.quantity - movedQuantity(it) }))
    .filter(({ quantity }) => quantity > 0)
  const newParcel = {
    id: createPartId(order.id, order.parcels.length),
    supplierId: parcel.supplierId,
    items: movedItems.filter(({ quantity }) => quantity > 0),
    state: ShipmentState.notShipped,
  }
  const parcels = order.parcels.flatMap((it) =>
    it.id === parcelId ? [{ ...it, items: remainingItems }, newParcel] : [it],
  )
  world.orders.change(order.id, { parcels })
}

export function markReadyForPickup(world: World, id: number) {
  const order = world.orders.get(id)
  const { parcels, merchantId, shopId } = order
  checkNotBlocked(order)
  // For pickup, `onItsWay` means that the goods are ready at the store.
  world.orders.change(id, { parcels: parcels.map((it) => ({ ...it, state: ShipmentState.onItsWay })) })
  if (isSimulated(world, { merchantId, shopId })) scheduleStep(world, id, toPickUp, () => handOverAtStore(world, id))
}
export function handOverAtStore(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  checkState(order, '提货', toPickUp)
  checkNotBlocked(order)
  const remaining = remainingParcels(order)
  for (const parcel of remaining) deductStock(world, order, parcel)
  const remainingIds = remaining.map((it) => it.id)
  const parcels = order.parcels.map((it) =>
    remainingIds.includes(it.id) ? { ...it, state: ShipmentState.signedFor, shippedAt: time } : it,
  )
  world.orders.change(id, { parcels })
}

/** Confirms the receipt of all parcels of an order. */
export function receiveOrder(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  checkState(order, '确认收货', shipped, received)
  for (const parcel of remainingParcels(order))
    if (parcel.state !== ShipmentState.completed) receiveParcel(world, parcel.id, time)
}
/** The last parcel completes the order. */
export function receiveParcel(world: World, parcelId: number, time = new Date()) {
  const { parcel } = world.orders.getParcel(parcelId)
  if (!parcel.shippedAt || parcel.state === ShipmentState.completed) throw new ApiError('该包裹当前不能确认收货')
  const order = world.orders.changeParcel(parcelId, { state: ShipmentState.completed })
  if (order.state === OrderState.completed) recordSales(world, order, time)
  settleEarnings(world, order.id, time)
  settlePoints(world, order.id, time)
}

/** Adds the sold copies to the price history of their catalogue versions. */
function recordSales({ versionSales }: World, order: ShopOrder, time: Date) {
  for (const { goods, price } of linesAfterRefunds(order)) {
    const { recordRatingName = '', coatRatingName = '' } = goods.terms
    if (!goods.recordLibraryId) continue
    const sale = {
      createDate: timeText(time),
      price: toYuan(price),
      recordName: recordRatingName,
      coatName: coatRatingName,
    }
    versionSales.add(goods.recordLibraryId, sale)
  }
}
