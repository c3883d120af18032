import { order_confirm, order_print, pickup_notice, store_orders, store_statistics } from '../../src/types/endpoints'
import { OrderState } from '../../src/types/order'
import type { OrderConfirmed, StoreStatistics } from '../../src/types/sales'
import { DeliveryMode } from '../../src/types/shop'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { orderRow } from '../orders/orderRows'
import { paidFor, type ShopOrder } from '../orders/orders'
import { checkState } from '../orders/orderState'
import type { Carrier, Parcel } from '../orders/parcels'
import { handOver, makeReady, sendToAppraisal, shipParcel } from '../orders/parcelSteps'
import { hasEnded } from '../orders/refunds'
import { isStaffOf } from '../orders/sides'
import { remaining } from '../orders/whatIsLeft'
import { yuan } from '../shop/prices'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { World } from '../world'
import { canBeSent, isToShip } from './sales'

/** Orders of the stores and small shops where the user works, newest first. */
const ownOrders = (asked: Asked<never>) =>
  asked.world.orders
    .all()
    .filter((order) => isStaffOf(asked.signedIn(), order))
    .reverse()

const isOf = (store: number) => (order: ShopOrder) => (order.shopId ?? order.merchantId) === store

/**
 * Filters a store's orders by state and search text: order number, last four digits of the phone number, or pickup
 * code.
 */
function wantedOrders(asked: Asked): Row<ShopOrder>[] {
  const [state, words] = [asked.number('state'), asked.text('search').trim()]
  return ownOrders(asked)
    .filter(isOf(asked.number('merchantId')))
    .filter((it) => !state || it.state === state)
    .filter(({ id, phone, code }) => String(id).includes(words) || phone.slice(-4) === words || code === words)
}

function staffed(asked: Asked<{ id?: unknown; orderId?: unknown }>, field: 'id' | 'orderId' = 'id'): Row<ShopOrder> {
  const order = asked.world.orders.get(asked.number(field))
  if (!isStaffOf(asked.signedIn(), order)) throw new Refusal('该订单不存在')
  return order
}

function carrierOf(asked: Asked<OrderConfirmed>): Carrier {
  if (asked.number('mode') !== DeliveryMode.ownCourier) {
    const [express, expressNo] = [asked.text('express'), asked.text('expressNo').trim()]
    if (!express || !expressNo) throw new Refusal('请填写快递公司和单号')
    return { express, expressNo }
  }
  const rider = { name: asked.text('deliveryUserName').trim(), phone: asked.text('deliveryUserPhone').trim() }
  if (!rider.name || !rider.phone) throw new Refusal('请填写配送人员和电话')
  return { rider }
}

const send = (world: World, { id, appraisal }: Parcel, carrier: Carrier) =>
  appraisal === 'underWay' ? sendToAppraisal(world, id, carrier) : shipParcel(world, id, { carrier })

/** Ships an order or one of its parcels, or marks pickup goods as ready or handed over. */
function confirm(asked: Asked<OrderConfirmed>): number {
  const order = staffed(asked)
  const { world } = asked
  if (asked.number('mode') === DeliveryMode.pickup) {
    handOver(world, order.id)
    return 1
  }
  checkState(order, '发货', OrderState.toShip)
  if (order.mode === DeliveryMode.pickup) makeReady(world, order.id)
  else {
    const wanted = asked.number('deliverId')
    const isMeant = (parcel: Parcel) => (wanted ? parcel.id === wanted : order.halt || isToShip({ order, parcel }))
    const parcels = remaining(order).filter(isMeant)
    if (parcels.length === 0) throw new Refusal('该订单已发货，请勿重复操作')
    const carrier = carrierOf(asked)
    // Skip parcels with an open after-sales request. If there are no others, `send` rejects the request with the
    // reason.
    const free = parcels.filter((parcel) => canBeSent({ order, parcel }))
    for (const parcel of free.length > 0 ? free : parcels) send(world, parcel, carrier)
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
  get(store_orders, (asked) => asked.page(wantedOrders(asked)).map((order) => orderRow(asked, order)))
  get(store_statistics, (asked) => {
    const store = asked.number('shopId') || asked.number('merchantId')
    return statisticsOf(ownOrders(asked).filter(isOf(store)))
  })
  post(order_confirm, confirm)
  get(order_print, (asked) => ({ msg: `订单 ${staffed(asked).id} 的小票已发送到打印机` }))
  get(pickup_notice, (asked) => {
    const order = staffed(asked, 'orderId')
    const { id, code, phone } = order
    if (asked.number('bsusinessType') !== PICKUP) throw new Refusal('暂不支持该通知')
    checkState(order, '通知取件', OrderState.toPickUp)
    console.info(`[stand-in] 取件通知 ${phone}: 订单 ${id} 已备好，提货码 ${code}`)
    return null
  })
}
