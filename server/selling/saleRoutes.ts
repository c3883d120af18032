import {
  order_deliver_detail,
  order_deliver_list,
  order_deliver_save,
  order_deliver_send,
  order_deliver_split,
  order_returnAddress,
  order_sell_list,
  refund_express,
} from '../../src/types/endpoints'
import { ShipmentState } from '../../src/types/order'
import type { ParcelDetail, ParcelShipping, SplitLine } from '../../src/types/sales'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toOrderResponse, toSoldParcelResponse } from '../orders/orderResponses'
import type { Carrier } from '../orders/parcels'
import { sendToAppraisal, shipParcel, splitParcel } from '../orders/parcelSteps'
import { appraisalCentre } from '../orders/appraisalCentre'
import { refundOptions } from '../orders/refundOptions'
import { visibleOrderById, visibleOrder, soldOrders } from '../orders/orderViews'
import { appraisalStep } from '../orders/tracking'
import { canShip, type SellerParcel, parcelsOfSeller, parcelsShippedBySeller } from './sellerParcels'

function filterSales(request: ApiRequest) {
  const [state, type] = [request.number('state'), request.number('orderType')]
  const searchText = request.text('search').trim().toLowerCase()
  return soldOrders(request.world, request.requireUser())
    .filter((it) => (!state || it.state === state) && (!type || it.orderType === type))
    .filter(({ id, name, lines }) =>
      [String(id), name, ...lines.map(({ goods }) => goods.title)].some((it) => it.toLowerCase().includes(searchText)),
    )
}

/**
 * With `orderId`, returns all the seller's parcels of that order. Otherwise filters by state and type; the state
 * `notShipped` then lists only the parcels that can be shipped now.
 */
function filterParcels(request: ApiRequest): SellerParcel[] {
  const parcels = parcelsShippedBySeller(request.world, request.requireUser())
  const [orderId, state, type] = [request.number('orderId'), request.number('state'), request.number('orderType')]
  if (orderId) return parcels.filter((it) => it.order.id === orderId)
  const listedParcels = state === ShipmentState.notShipped ? parcels.filter(canShip) : parcels
  return listedParcels.filter(({ order: it, parcel }) => parcel.state === state && (!type || it.orderType === type))
}

/** Returns the parcel id in the request. Throws if the parcel isn't the seller's. */
function ownParcelId(request: ApiRequest<{ id?: unknown }>): number {
  const ownParcel = parcelsOfSeller(request.world, request.requireUser()).find(
    ({ parcel }) => parcel.id === request.number('id'),
  )
  if (!ownParcel) throw new ApiError('该包裹不存在')
  return ownParcel.parcel.id
}

function readShippingDetails(request: ApiRequest<ParcelShipping>): Carrier {
  const [express, expressNo, pic] = [request.text('express'), request.text('expressNo').trim(), request.text('pic')]
  if (!express || !expressNo) throw new ApiError('请填写快递公司和单号')
  if (!pic) throw new ApiError('请上传发货商品图片的实拍凭证')
  return { express, expressNo, pic }
}

function parcelDetail(request: ApiRequest<{ id: unknown }>): ParcelDetail {
  const { order, parcel } = request.world.orders.getParcel(request.number('id'))
  const orderForUser = visibleOrderById(request, order.id)
  if (!orderForUser.parcels.includes(parcel)) throw new ApiError('该包裹不存在')
  const { id, state } = parcel
  return {
    ...toOrderResponse(request, orderForUser),
    deliverState: appraisalStep(parcel),
    deliverExtendList: toSoldParcelResponse(request, orderForUser, parcel).extendDTOList,
    items: { id, orderId: order.id, mode: order.mode, state },
  }
}

/** Endpoints for a seller's orders and for shipping the parcels. */
export function saleRoutes({ get, post }: Endpoints) {
  get(order_sell_list, (request) =>
    request.paginate(filterSales(request)).map((order) => toOrderResponse(request, order)),
  )
  get(order_deliver_list, (request) => {
    const parcels = filterParcels(request)
    const listedParcels = request.number('orderId') ? parcels : request.paginate(parcels)
    return { list: listedParcels.map(({ order, parcel }) => toSoldParcelResponse(request, order, parcel)) }
  })
  get(order_deliver_detail, parcelDetail)
  get(refund_express, () => refundOptions.express)
  // Despite the endpoint's name, returns where the seller sends goods for the appraisal; null without an appraisal.
  get(order_returnAddress, (request) => {
    const { appraisalType } = visibleOrder(request, 'orderId')
    const { name, phone, address } = appraisalCentre
    return appraisalType ? { contactName: name, contactPhone: phone, address } : null
  })

  post(order_deliver_send, (request) => {
    shipParcel(request.world, ownParcelId(request), { carrier: readShippingDetails(request) })
    return null
  })
  post(order_deliver_save, (request) => {
    sendToAppraisal(request.world, ownParcelId(request), readShippingDetails(request))
    return null
  })
  post(order_deliver_split, (request) => {
    const lines = request.json<SplitLine[]>('extendDTOList') ?? []
    const movedItems = lines.map((it) => ({
      lineId: Number(it.orderProductId),
      quantity: Number(it.currentQuantity ?? 0),
    }))
    splitParcel(request.world, ownParcelId(request), movedItems)
    return null
  })
}
