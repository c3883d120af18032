import {
  appraisal_deliver_agree,
  appraisal_deliver_refuse,
  order_appraisal_deliver,
  order_appraisal_page,
  order_cancel,
  order_delete,
  order_detail,
  order_detail_v2,
  order_list,
  order_parcels,
  order_receiving,
  order_reminder,
  parcel_detail,
  parcel_receiving,
} from '../../src/types/endpoints'
import { OrderState, ShipmentState } from '../../src/types/order'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import { orderRow, parcelRow } from './orderRows'
import type { ShopOrder } from './orders'
import { checkState } from './orderState'
import type { Parcel } from './parcels'
import { isBlockedByRefund } from './refunds'
import { cancelOrder } from './orderSteps'
import { acceptAppraisal, receive, receiveParcel, refuseAppraisal } from './parcelSteps'
import { shipmentRow } from './shipmentRows'
import { visibleOrderById, visibleOrder, soldOrders } from './sides'
import { appraisalTrackOf, courierOf, returnTrackOf, trackOf } from './tracking'
import { remainingParcels } from './remainingGoods'

/** `type` sent when a seller deletes a cancelled order from their own list. */
const SELLERS_SIDE = 2
const HOT_LINE = '400-000-0000'

const ownOrder = (request: ApiRequest, field = 'id') =>
  request.world.orders.own(request.requireUser().id, request.number(field))

/** Returns the user's orders, filtered by state, type and search text (order number or product title). */
function filterOrders(request: ApiRequest): Row<ShopOrder>[] {
  const [state, type, words] = [
    request.number('state'),
    request.number('orderType'),
    request.text('search').trim().toLowerCase(),
  ]
  return request.world.orders
    .of(request.requireUser().id)
    .filter((it) => (!state || it.state === state) && (!type || it.orderType === type))
    .filter(
      ({ id, lines }) =>
        String(id).includes(words) || lines.some(({ goods }) => goods.title.toLowerCase().includes(words)),
    )
}

function ownParcel(request: ApiRequest) {
  const { order, parcel } = request.world.orders.parcel(request.number('id'))
  return { order: request.world.orders.own(request.requireUser().id, order.id), parcel }
}

const RETURNED = 1

/** Parcels can be tracked by the buyer, the seller and the staff of the store. */
function trackParcel(request: ApiRequest) {
  if (request.number('type') === RETURNED) return trackReturn(request)
  const { order, parcel } = visibleParcel(request)
  return { orderId: order.id, ...courierOf(order, parcel), mobile: HOT_LINE, messages: trackOf(order, parcel) }
}
function visibleParcel(request: ApiRequest) {
  const { order, parcel } = request.world.orders.parcel(request.number('id'))
  const visible = visibleOrderById(request, order.id)
  if (!visible.parcels.includes(parcel)) throw new ApiError('该包裹不存在')
  return { order: visible, parcel }
}

/** Tracks a parcel on its way to the appraisal centre, and after that on its way to the buyer. */
function trackAppraisal(request: ApiRequest) {
  const { order, parcel } = visibleParcel(request)
  const { express, expressNo } = parcel.appraisalTrip ?? {}
  if (parcel.shippedAt || !parcel.appraisalTrip) return trackParcel(request)
  return { orderId: order.id, express, expressNo, mobile: HOT_LINE, messages: appraisalTrackOf(parcel) }
}

/** Tracks returned goods. The parcel has the id of its after-sales request. */
function trackReturn(request: ApiRequest) {
  const { order, refund } = request.world.orders.refund(request.number('id'))
  if (!visibleOrderById(request, order.id).refunds.some(({ id }) => id === refund.id))
    throw new ApiError('该包裹不存在')
  return { orderId: order.id, ...refund.courier, mobile: HOT_LINE, messages: returnTrackOf(refund) }
}

/** Whether the parcel is still meant for the buyer. Refusing the appraisal result leads to a refund instead. */
const isMeantForBuyer = (order: ShopOrder, { id }: Parcel) =>
  !isBlockedByRefund(order.refunds, id) && remainingParcels(order).some((it) => it.id === id)

/** Returns the id of a parcel whose appraisal result the buyer hasn't accepted or refused yet. */
function reportedParcelId(request: ApiRequest): number {
  const { order, parcel } = ownParcel(request)
  if (parcel.appraisal !== 'reported' || !isMeantForBuyer(order, parcel)) throw new ApiError('该鉴定结果已处理')
  return parcel.id
}

export function orderRoutes({ get, post }: Endpoints) {
  const withoutResponse = (act: (request: ApiRequest) => void) => (request: ApiRequest) => {
    act(request)
    return null
  }
  get(order_list, (request) => request.page(filterOrders(request)).map((order) => orderRow(request, order)))
  for (const path of [order_detail, order_detail_v2]) get(path, (request) => orderRow(request, visibleOrder(request)))
  post(
    order_cancel,
    withoutResponse((request) => cancelOrder(request.world, ownOrder(request).id)),
  )
  post(
    order_receiving,
    withoutResponse((request) => receive(request.world, ownOrder(request).id)),
  )
  post(
    order_reminder,
    withoutResponse((request) => {
      const order = ownOrder(request, 'orderId')
      checkState(order, '提醒发货', OrderState.toShip)
      request.world.orders.change(order.id, { isReminded: true })
    }),
  )
  post(
    order_delete,
    withoutResponse((request) => {
      const order = visibleOrder(request)
      const { id, userId, hiddenFrom = [] } = order
      checkState(order, '删除', OrderState.cancelled)
      const user = request.requireUser()
      const isBuyer = request.number('type') !== SELLERS_SIDE
      if (isBuyer === (userId !== user.id)) throw new ApiError('该订单不存在')
      request.world.orders.change(id, isBuyer ? { isHidden: true } : { hiddenFrom: [...hiddenFrom, user.id] })
    }),
  )

  post(order_parcels, (request) => {
    const order = visibleOrder(request)
    return remainingParcels(order).map((parcel) => shipmentRow(request, order, parcel))
  })
  get(parcel_detail, trackParcel)
  get(order_appraisal_deliver, trackAppraisal)
  post(
    parcel_receiving,
    withoutResponse((request) => receiveParcel(request.world, ownParcel(request).parcel.id)),
  )

  get(order_appraisal_page, (request) => {
    const isSeller = request.text('userId') !== ''
    const orders = isSeller ? soldOrders(request.world, request.requireUser()) : filterOrders(request)
    const inAppraisal = orders.flatMap((order) =>
      order.parcels
        .filter((it) => it.appraisal && it.state === ShipmentState.notShipped && isMeantForBuyer(order, it))
        .filter(({ appraisalTrip }) => appraisalTrip || !isSeller)
        .map((parcel) => parcelRow(request, order, parcel)),
    )
    return { list: request.page(inAppraisal) }
  })
  post(
    appraisal_deliver_agree,
    withoutResponse((request) => acceptAppraisal(request.world, reportedParcelId(request))),
  )
  post(
    appraisal_deliver_refuse,
    withoutResponse((request) => refuseAppraisal(request.world, reportedParcelId(request))),
  )
}
