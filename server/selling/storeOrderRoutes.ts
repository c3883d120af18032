import { order_confirm, order_print, pickup_notice, store_orders, store_statistics } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { OrderShipping, StoreStatistics } from '../../src/types/sales'
import { SubscribeBusinessType } from '../../src/types/serviceMessages'
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toOrderResponse } from '../orders/orderResponses'
import { totalPayment, type ShopOrder } from '../orders/orders'
import { checkState } from '../orders/orderState'
import type { Carrier, Parcel } from '../orders/parcels'
import { handOverAtStore, markReadyForPickup, sendToAppraisal, shipParcel } from '../orders/parcelSteps'
import { hasEnded } from '../orders/refunds'
import { isStaffOf } from '../orders/orderViews'
import { remainingParcels } from '../orders/remainingGoods'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { World } from '../world'
import { canShip, isAwaitingShipment } from './sellerParcels'

/** Orders of the stores and small shops where the user works, newest first. */
const ordersOfStaff = (request: ApiRequest<never>) =>
  request.world.orders
    .all()
    .filter((order) => isStaffOf(request.requireUser(), order))
    .reverse()

/** Creates a filter for the orders of a store or small shop. A store's orders exclude those of its small shops. */
const isOrderOfStore = (storeId: number) => (order: ShopOrder) => (order.shopId ?? order.merchantId) === storeId

function filterOrders(request: ApiRequest): Row<ShopOrder>[] {
  const [state, searchText] = [request.number('state'), request.text('search').trim()]
  return ordersOfStaff(request)
    .filter(isOrderOfStore(request.number('merchantId')))
    .filter((it) => !state || it.state === state)
    .filter(
      ({ id, phone, pickupCode }) =>
        String(id).includes(searchText) || phone.slice(-4) === searchText || pickupCode === searchText,
    )
}

/** Returns the order whose id is in this request field. Throws unless the user works for the order's store. */
function getStoreOrder(
  request: ApiRequest<{ id?: unknown; orderId?: unknown }>,
  field: 'id' | 'orderId' = 'id',
): Row<ShopOrder> {
  const order = request.world.orders.get(request.number(field))
  if (!isStaffOf(request.requireUser(), order)) throw new ApiError('该订单不存在')
  return order
}

function readCarrier(request: ApiRequest<OrderShipping>): Carrier {
  if (request.number('mode') !== DeliveryMode.ownCourier) {
    const [express, expressNo] = [request.text('express'), request.text('expressNo').trim()]
    if (!express || !expressNo) throw new ApiError('请填写快递公司和单号')
    return { express, expressNo }
  }
  const rider = { name: request.text('deliveryUserName').trim(), phone: request.text('deliveryUserPhone').trim() }
  if (!rider.name || !rider.phone) throw new ApiError('请填写配送人员和电话')
  return { rider }
}

const sendParcel = (world: World, { id, appraisalState }: Parcel, carrier: Carrier) =>
  appraisalState === 'underWay' ? sendToAppraisal(world, id, carrier) : shipParcel(world, id, { carrier })

/** Ships an order or its parcel in `deliverId`, or marks pickup goods as ready or handed over. Returns 1 (success). */
function confirmOrder(request: ApiRequest<OrderShipping>): number {
  const order = getStoreOrder(request)
  const { world } = request
  // In this request, `pickup` means that the goods are handed over, not that they are ready.
  if (request.number('mode') === DeliveryMode.pickup) {
    handOverAtStore(world, order.id)
    return 1
  }
  checkState(order, '发货', OrderState.toShip)
  if (order.mode === DeliveryMode.pickup) markReadyForPickup(world, order.id)
  else {
    const parcelId = request.number('deliverId')
    // Includes the parcels of blocked orders, so that `sendParcel` throws with the reason.
    const isSelected = (parcel: Parcel) =>
      parcelId ? parcel.id === parcelId : order.blockingState || isAwaitingShipment({ order, parcel })
    const parcels = remainingParcels(order).filter(isSelected)
    if (parcels.length === 0) throw new ApiError('该订单已发货，请勿重复操作')
    const carrier = readCarrier(request)
    // Skip parcels with an open after-sales request. If none can be shipped, `sendParcel` throws with the reason.
    const shippable = parcels.filter((parcel) => canShip({ order, parcel }))
    for (const parcel of shippable.length > 0 ? shippable : parcels) sendParcel(world, parcel, carrier)
  }
  return 1
}

const DAY_MS = 86_400_000

const startOfDay = (daysAgo = 0) => new Date(new Date().setHours(0, 0, 0, 0) - daysAgo * DAY_MS)

function statisticsOf(orders: Row<ShopOrder>[]): StoreStatistics {
  const countInState = (state: number) => orders.filter((it) => it.state === state).length
  const ordersPaidBetween = (from: Date, until?: Date) =>
    orders.filter(({ payTime }) => payTime && payTime >= from && (!until || payTime < until))
  const turnover = (paidOrders: ShopOrder[]) => toYuan(total(paidOrders.map(totalPayment)))
  const daysSinceMonday = (new Date().getDay() + 6) % 7
  const daysSinceFirstOfMonth = new Date().getDate() - 1
  const today = ordersPaidBetween(startOfDay())
  const yesterday = ordersPaidBetween(startOfDay(1), startOfDay())
  const thisWeek = ordersPaidBetween(startOfDay(daysSinceMonday))
  const thisMonth = ordersPaidBetween(startOfDay(daysSinceFirstOfMonth))
  return {
    t3: countInState(OrderState.toShip),
    t4: countInState(OrderState.toPickUp),
    t12: orders.flatMap(({ refunds }) => refunds.filter((it) => !hasEnded(it))).length,
    dTotal: today.length,
    yTotal: yesterday.length,
    wTotal: thisWeek.length,
    mTotal: thisMonth.length,
    dMoney: turnover(today),
    yMoney: turnover(yesterday),
    wMoney: turnover(thisWeek),
    mMoney: turnover(thisMonth),
  }
}

/** Endpoints for the staff of a store, who process its orders. */
export function storeOrderRoutes({ get, post }: Endpoints) {
  get(store_orders, (request) =>
    request.paginate(filterOrders(request)).map((order) => toOrderResponse(request, order)),
  )
  get(store_statistics, (request) => {
    const storeId = request.number('shopId') || request.number('merchantId')
    return statisticsOf(ordersOfStaff(request).filter(isOrderOfStore(storeId)))
  })
  post(order_confirm, confirmOrder)
  get(order_print, (request) => ({ msg: `订单 ${getStoreOrder(request).id} 的小票已发送到打印机` }))
  get(pickup_notice, (request) => {
    const order = getStoreOrder(request, 'orderId')
    const { id, pickupCode, phone } = order
    if (request.number('bsusinessType') !== SubscribeBusinessType.readyForPickup) throw new ApiError('暂不支持该通知')
    checkState(order, '通知取件', OrderState.toPickUp)
    console.info(`[stand-in] 取件通知 ${phone}: 订单 ${id} 已备好，提货码 ${pickupCode}`)
    return null
  })
}
