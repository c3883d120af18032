/** Steps of an order until its parcels can be shipped: payment, prescription, cancellation. */
import { ActivityType } from '../../src/types/cart'
import { OrderState, ShipmentState } from '../../src/types/order'
import { DeliveryMode, OtcFlag } from '../../src/types/shop'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { World } from '../world'
import { canBeAppraised } from './amounts'
import { refundToBalances } from './balances'
import { scheduleStep } from './scheduleStep'
import { createPartId, type ShopOrder } from './orders'
import { checkState } from './orderState'
import type { Parcel } from './parcels'
import { markReadyForPickup, startAutomaticShipping } from './parcelSteps'

const { unpaid, toShip, cancelled, toPrescribe } = OrderState

/** Makes an unpaid order payable, and cancels it if it isn't paid within `minutes`. */
export function awaitPayment(world: World, id: number, minutes = Infinity, onPaid?: () => void) {
  const { userId, lines, amounts } = world.orders.get(id)
  const title = lines.length > 1 ? `${lines[0]!.goods.title} 等${lines.length}件商品` : lines[0]!.goods.title
  world.payments.addDebt({
    id: String(id),
    payerId: userId,
    title,
    amount: amounts.due,
    onPaid: () => {
      recordPayment(world, id)
      onPaid?.()
    },
  })
  scheduleStep(world, id, unpaid, () => cancelOrder(world, id), { seconds: minutes * 60 })
}

/** Creates one parcel per supplier. */
function createParcels({ id, lines, appraisalType }: Row<ShopOrder>): Parcel[] {
  const suppliers = [...new Set(lines.map(({ goods }) => goods.supplierId))]
  return suppliers.map((supplierId, index) => {
    const supplierLines = lines.filter(({ goods }) => goods.supplierId === supplierId)
    return {
      id: createPartId(id, index),
      supplierId,
      items: supplierLines.map(({ id: lineId, quantity }) => ({ lineId, quantity })),
      state: ShipmentState.notShipped,
      appraisalState: appraisalType && supplierLines.some(canBeAppraised) ? 'underWay' : undefined,
    }
  })
}

export function recordPayment(world: World, id: number, time = new Date()) {
  const order = world.orders.get(id)
  const blockingState = blockingStateAfterPayment(world, order)
  world.orders.change(id, { blockingState, payTime: time, parcels: createParcels(order) })
  if (!blockingState) startFulfilment(world, id)
}

/** Returns `toPrescribe` for prescription medicine, and `toShip` for team orders, which wait for the team. */
function blockingStateAfterPayment(world: World, order: ShopOrder): OrderState | undefined {
  if (order.lines.some(({ goods }) => goods.isOtc === OtcFlag.prescription)) return toPrescribe
  return isTeamOrder(world, order) ? toShip : undefined
}

const isTeamOrder = ({ activityRecords, activities }: World, { activityRecordId }: ShopOrder) =>
  activities.find(activityRecords.find(activityRecordId)?.activityId)?.type === ActivityType.team

/** Starts the fulfilment of a paid team order. Call it when the team is complete. */
export function releaseOrder(world: World, id: number) {
  world.orders.change(id, { blockingState: undefined })
  startFulfilment(world, id)
}

function startFulfilment(world: World, id: number) {
  const order = world.orders.get(id)
  if (order.mode === DeliveryMode.pickup) scheduleStep(world, id, toShip, () => markReadyForPickup(world, id))
  else for (const parcel of order.parcels) startAutomaticShipping(world, order, parcel)
}

/** Records that the doctor has issued the prescription. A pharmacist reviews it before the order is shipped. */
export function recordPrescription(world: World, id: number) {
  world.orders.change(id, { blockingState: OrderState.prescriptionInReview, prescriptionFailureReason: undefined })
  scheduleStep(world, id, OrderState.prescriptionInReview, () => {
    world.orders.change(id, { blockingState: undefined })
    startFulfilment(world, id)
  })
}

export function cancelOrder(world: World, id: number) {
  const order = world.orders.get(id)
  if (order.state === cancelled) throw new ApiError('该订单已取消')
  checkState(order, '取消', unpaid)
  world.payments.cancelDebt(String(id))
  // Negative quantities release the reserved stock.
  for (const { goods, skuId, quantity } of order.lines) world.products.reserve(goods.id, skuId, -quantity)
  for (const couponId of order.couponIds) world.coupons.setUsed(couponId, false)
  world.offers.releasePrices(id)
  refundToBalances(world, order, '订单取消退回')
  world.orders.change(id, { blockingState: cancelled })
}
