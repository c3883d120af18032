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
import { toOrderResponse, toSoldParcelResponse } from './orderResponses'
import type { ShopOrder } from './orders'
import { checkState } from './orderState'
import type { Parcel } from './parcels'
import { isBlockedByRefund } from './refunds'
import { cancelOrder } from './orderSteps'
import { acceptAppraisal, receiveOrder, receiveParcel, refuseAppraisal } from './parcelSteps'
import { toShipmentResponse } from './shipmentResponses'
import { visibleOrderById, visibleOrder, soldOrders } from './orderViews'
import { appraisalTrackingUpdates, courierOf, returnTrackingUpdates, trackingUpdates } from './tracking'
import { remainingParcels } from './remainingGoods'

/** `type` sent when a seller deletes a cancelled order from their own list. */
const SELLER_SIDE = 2
const HOTLINE = '400-000-0000'

const getOwnOrder = (request: ApiRequest, field = 'id') =>
  request.world.orders.getOwn(request.requireUser().id, request.number(field))

function filterOrders(request: ApiRequest): Row<ShopOrder>[] {
  const state = request.number('state')
  const type = request.number('orderType')
  const searchText = request.text('search').trim().toLowerCase()
  return request.world.orders
    .of(request.requireUser().id)
    .filter((it) => (!state || it.state === state) && (!type || it.orderType === type))
    .filter(
      ({ id, lines }) =>
        String(id).includes(searchText) || lines.some(({ goods }) => goods.title.toLowerCase().includes(searchText)),
    )
}

function getOwnParcel(request: ApiRequest) {
  const { order, parcel } = request.world.orders.getParcel(request.number('id'))
  return { order: request.world.orders.getOwn(request.requireUser().id, order.id), parcel }
}

/** `type` sent to track goods that a buyer returns, instead of a parcel to the buyer. */
const RETURNED_GOODS = 1

/** Returns the tracking details of a parcel or of returned goods. Buyers, sellers and store staff can request them. */
function trackParcel(request: ApiRequest) {
  if (request.number('type') === RETURNED_GOODS) return trackReturn(request)
  const { order, parcel } = getVisibleParcel(request)
  return { orderId: order.id, ...courierOf(order, parcel), mobile: HOTLINE, messages: trackingUpdates(order, parcel) }
}
function getVisibleParcel(request: ApiRequest) {
  const { order, parcel } = request.world.orders.getParcel(request.number('id'))
  const orderForUser = visibleOrderById(request, order.id)
  if (!orderForUser.parcels.includes(parcel)) throw new ApiError('该包裹不存在')
  return { order: orderForUser, parcel }
}

/** Tracks an appraised parcel: to the appraisal centre at first, and to the buyer once it has been shipped to them. */
function trackAppraisal(request: ApiRequest) {
  const { order, parcel } = getVisibleParcel(request)
  const { express, expressNo } = parcel.appraisalShipment ?? {}
  if (parcel.shippedAt || !parcel.appraisalShipment) return trackParcel(request)
  return { orderId: order.id, express, expressNo, mobile: HOTLINE, messages: appraisalTrackingUpdates(parcel) }
}

/** In this request, `id` is the id of the after-sales request, not of a parcel. */
function trackReturn(request: ApiRequest) {
  const { order, refund } = request.world.orders.getRefund(request.number('id'))
  if (!visibleOrderById(request, order.id).refunds.some(({ id }) => id === refund.id))
    throw new ApiError('该包裹不存在')
  return { orderId: order.id, ...refund.courier, mobile: HOTLINE, messages: returnTrackingUpdates(refund) }
}

/** Whether the buyer can still get the parcel: it has goods left, and no open after-sales request covers it. */
const isMeantForBuyer = (order: ShopOrder, { id }: Parcel) =>
  !isBlockedByRefund(order.refunds, id) && remainingParcels(order).some((it) => it.id === id)

/** Returns the parcel id in the request. Throws unless the buyer still has to accept or refuse the appraisal result. */
function reportedParcelId(request: ApiRequest): number {
  const { order, parcel } = getOwnParcel(request)
  if (parcel.appraisalState !== 'reported' || !isMeantForBuyer(order, parcel)) throw new ApiError('该鉴定结果已处理')
  return parcel.id
}

export function orderRoutes({ get, post }: Endpoints) {
  const respondWithNull = (act: (request: ApiRequest) => void) => (request: ApiRequest) => {
    act(request)
    return null
  }
  get(order_list, (request) => request.paginate(filterOrders(request)).map((order) => toOrderResponse(request, order)))
  for (const path of [order_detail, order_detail_v2])
    get(path, (request) => toOrderResponse(request, visibleOrder(request)))
  post(
    order_cancel,
    respondWithNull((request) => cancelOrder(request.world, getOwnOrder(request).id)),
  )
  post(
    order_receiving,
    respondWithNull((request) => receiveOrder(request.world, getOwnOrder(request).id)),
  )
  post(
    order_reminder,
    respondWithNull((request) => {
      const order = getOwnOrder(request, 'orderId')
      checkState(order, '提醒发货', OrderState.toShip)
      request.world.orders.change(order.id, { isReminded: true })
    }),
  )
  post(
    order_delete,
    respondWithNull((request) => {
      const order = visibleOrder(request)
      const { id, userId, hiddenFrom = [] } = order
      checkState(order, '删除', OrderState.cancelled)
      const user = request.requireUser()
      const isBuyer = userId === user.id
      const isBuyerExpected = request.number('type') !== SELLER_SIDE
      if (isBuyer !== isBuyerExpected) throw new ApiError('该订单不存在')
      request.world.orders.change(id, isBuyer ? { isDeletedByBuyer: true } : { hiddenFrom: [...hiddenFrom, user.id] })
    }),
  )

  post(order_parcels, (request) => {
    const order = visibleOrder(request)
    return remainingParcels(order).map((parcel) => toShipmentResponse(request, order, parcel))
  })
  get(parcel_detail, trackParcel)
  get(order_appraisal_deliver, trackAppraisal)
  post(
    parcel_receiving,
    respondWithNull((request) => receiveParcel(request.world, getOwnParcel(request).parcel.id)),
  )

  get(order_appraisal_page, (request) => {
    // With a user id, returns the parcels that the user has sold, otherwise those that the user has bought.
    const isSeller = request.text('userId') !== ''
    const orders = isSeller ? soldOrders(request.world, request.requireUser()) : filterOrders(request)
    const appraisedParcels = orders.flatMap((order) =>
      order.parcels
        .filter((it) => it.appraisalState && it.state === ShipmentState.notShipped && isMeantForBuyer(order, it))
        // Sellers find the parcels that they haven't sent yet in their list of parcels to ship.
        .filter(({ appraisalShipment }) => appraisalShipment || !isSeller)
        .map((parcel) => toSoldParcelResponse(request, order, parcel)),
    )
    return { list: request.paginate(appraisedParcels) }
  })
  post(
    appraisal_deliver_agree,
    respondWithNull((request) => acceptAppraisal(request.world, reportedParcelId(request))),
  )
  post(
    appraisal_deliver_refuse,
    respondWithNull((request) => refuseAppraisal(request.world, reportedParcelId(request))),
  )
}
