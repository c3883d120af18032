import { order_confirm, order_print, pickup_notice, store_orders, store_statistics } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { OrderConfirmed, StoreStatistics } from '../../src/types/sales'
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { orderRow } from '../orders/orderRows'
import { paidFor, type ShopOrder } from '../orders/orders'
import { checkState } from '../orders/orderState'
import type { Carrier, Parcel } from '../orders/parcels'
import { handOver, makeReady, sendToAppraisal, shipParcel } from '../orders/parcelSteps'
import { hasEnded } from '../orders/refunds'
import { isStaffOf } from '../orders/sides'
import { remainingParcels } from '../orders/remainingGoods'
import { yuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { World } from '../world'
import { canBeSent, isToShip } from './sales'

/** Orders of the stores and small shops where the user works, newest first. */
const ownOrders = (request: ApiRequest<never>) =>
  request.world.orders
    .all()
    .filter((order) => isStaffOf(request.requireUser(), order))
    .reverse()

const isOrderOfStore = (store: number) => (order: ShopOrder) => (order.shopId ?? order.merchantId) === store

/**
 * Filters a store's orders by state and search text: order number, last four digits of the phone number, or pickup
 * code.
 */
function filterOrders(request: ApiRequest): Row<ShopOrder>[] {
  const [state, words] = [request.number('state'), request.text('search').trim()]
  return ownOrders(request)
    .filter(isOrderOfStore(request.number('merchantId')))
    .filter((it) => !state || it.state === state)
    .filter(({ id, phone, code }) => String(id).includes(words) || phone.slice(-4) === words || code === words)
}

function ownStoreOrder(
  request: ApiRequest<{ id?: unknown; orderId?: unknown }>,
  field: 'id' | 'orderId' = 'id',
): Row<ShopOrder> {
  const order = request.world.orders.get(request.number(field))
  if (!isStaffOf(request.requireUser(), order)) throw new ApiError('该订单不存在')
  return order
}

function carrierOf(request: ApiRequest<OrderConfirmed>): Carrier {
  if (request.number('mode') !== DeliveryMode.ownCourier) {
    const [express, expressNo] = [request.text('express'), request.text('expressNo').trim()]
    if (!express || !expressNo) throw new ApiError('请填写快递公司和单号')
    return { express, expressNo }
  }
  const rider = { name: request.text('deliveryUserName').trim(), phone: request.text('deliveryUserPhone').trim() }
  if (!rider.name || !rider.phone) throw new ApiError('请填写配送人员和电话')
  return { rider }
}

const sendParcel = (world: World, { id, appraisal }: Parcel, carrier: Carrier) =>
  appraisal === 'underWay' ? sendToAppraisal(world, id, carrier) : shipParcel(world, id, { carrier })

/** Ships an order or one of its parcels, or marks pickup goods as ready or handed over. */
function confirm(request: ApiRequest<OrderConfirmed>): number {
  const order = ownStoreOrder(request)
  const { world } = request
  if (request.number('mode') === DeliveryMode.pickup) {
    handOver(world, order.id)
    return 1
  }
  checkState(order, '发货', OrderState.toShip)
  if (order.mode === DeliveryMode.pickup) makeReady(world, order.id)
  else {
    const parcelId = request.number('deliverId')
    const isRequested = (parcel: Parcel) =>
      parcelId ? parcel.id === parcelId : order.blockingState || isToShip({ order, parcel })
    const parcels = remainingParcels(order).filter(isRequested)
    if (parcels.length === 0) throw new ApiError('该订单已发货，请勿重复操作')
    const carrier = carrierOf(request)
    // Skip parcels with an open after-sales request. If there are no others, `sendParcel` rejects the request with the
    // reason.
    const shippable = parcels.filter((parcel) => canBeSent({ order, parcel }))
    for (const parcel of shippable.length > 0 ? shippable : parcels) sendParcel(world, parcel, carrier)
  }
  return 1
}

const DAY = 86_400_000
/** Start of the day that many days ago. */
const midnight = (ago = 0) => new Date(new Date().setHours(0, 0, 0, 0) - ago * DAY)

function statisticsOf(orders: Row<ShopOrder>[]): StoreStatistics {
  const inState = (state: number) => orders.filter((it) => it.state === state).length
  const paid = (from: Date, until = new Date(Infinity)) =>
    orders.filter(({ payTime }) => payTime && payTime >= from && !(payTime >= until))
  const turnover = (of: ShopOrder[]) => yuan(total(of.map(paidFor)))
  const monday = midnight((new Date().getDay() + 6) % 7)
  const today = paid(midnight())
  const yesterday = paid(midnight(1), midnight())
  const week = paid(monday)
  const month = paid(midnight(new Date().getDate() - 1))
  return {
    t3: inState(OrderState.toShip),
    t4: inState(OrderState.toPickUp),
    t12: orders.flatMap(({ refunds }) => refunds.filter((it) => !hasEnded(it))).length,
    dTotal: today.length,
    yTotal: yesterday.length,
    wTotal: week.length,
    mTotal: month.length,
    dMoney: turnover(today),
    yMoney: turnover(yesterday),
    wMoney: turnover(week),
    mMoney: turnover(month),
  }
}

const PICKUP = 11

/** Endpoints for the staff of a store, who process its orders. */
export function counterRoutes({ get, post }: Endpoints) {
  get(store_orders, (request) => request.page(filterOrders(request)).map((order) => orderRow(request, order)))
  get(store_statistics, (request) => {
    const store = request.number('shopId') || request.number('merchantId')
    return statisticsOf(ownOrders(request).filter(isOrderOfStore(store)))
  })
  post(order_confirm, confirm)
  get(order_print, (request) => ({ msg: `订单 ${ownStoreOrder(request).id} 的小票已发送到打印机` }))
  get(pickup_notice, (request) => {
    const order = ownStoreOrder(request, 'orderId')
    const { id, code, phone } = order
    if (request.number('bsusinessType') !== PICKUP) throw new ApiError('暂不支持该通知')
    checkState(order, '通知取件', OrderState.toPickUp)
    console.info(`[stand-in] 取件通知 ${phone}: 订单 ${id} 已备好，提货码 ${code}`)
    return null
  })
}
