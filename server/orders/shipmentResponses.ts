import { APPRAISAL_GENRE, type Shipment, type ShipmentLine, ShipmentState } from '../../src/types/order'
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest } from '../endpoints'
import { toYuan } from '../shop/prices'
import { presaleFields, shortTerms, specifications, specificationsJson } from '../shop/productResponses'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { lineOf, type ShopOrder } from './orders'
import type { Parcel, ParcelItem } from './parcels'
import { toRefundResponse } from './refundResponses'
import { courierOf, trackingUpdates } from './tracking'
import { parcelLines } from './remainingGoods'

function toShipmentLine(order: Row<ShopOrder>, parcel: Parcel, item: ParcelItem): ShipmentLine {
  const { lineId, quantity } = item
  const { goods, skuId, values, price, appraisalResult } = lineOf(order, item)
  const lineRefunds = order.refunds.filter(
    (refund) => refund.parcelId === parcel.id && refund.items.some((it) => it.lineId === lineId),
  )
  const refundable = parcelLines(order, parcel.id).find((it) => it.lineId === lineId)?.refundableQuantity ?? 0
  return {
    productId: goods.id,
    productName: goods.title,
    pic: goods.pic,
    money: toYuan(price),
    salePrice: toYuan(price),
    integral: goods.integral,
    quantity,
    deliverQuantity: quantity,
    shouldQuantity: quantity,
    refundStock: quantity - refundable,
    productNumber: `SP${goods.id}`,
    skuId,
    orderProductId: lineId,
    deliverId: parcel.id,
    isOtc: goods.isOtc,
    specsList: specifications({ values }),
    specs: specificationsJson(values),
    estimatedDeliveryTime: presaleFields(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: appraisalResult,
    outcomeName: appraisalResult?.outcomeName,
    flawOutcomeName: appraisalResult?.flawOutcomeName,
    productToLibrary: shortTerms(goods),
    refundOrderList: lineRefunds.reverse().map((refund) => toRefundResponse(order, refund)),
    isJs: order.mode === DeliveryMode.sameCity,
  }
}

/** URLs of photos that a seller would upload when shipping the parcel, joined by ",". */
const samplePhotos = ({ id }: Parcel) =>
  ['crate', 'record'].map((kind) => `/pictures/goods/${kind}-${id}.svg`).join(',')

/** Pass a parcel from `remainingParcels` to leave out refunded items. */
export function toShipmentResponse(request: ApiRequest, order: Row<ShopOrder>, parcel: Parcel): Shipment {
  const [latestUpdate] = trackingUpdates(order, parcel)
  const lines = parcel.items.map((item) => toShipmentLine(order, parcel, item))
  return {
    id: parcel.id,
    orderId: order.id,
    state: parcel.state,
    mode: order.mode,
    genre: parcel.appraisalState && parcel.state === ShipmentState.notShipped ? APPRAISAL_GENRE : undefined,
    pic: parcel.shippedAt && (parcel.carrier ? parcel.carrier.pic : samplePhotos(parcel)),
    supplierName: supplierOf(request.world.accounts, parcel.supplierId).name,
    isRefundStock: lines.some(({ shouldQuantity, refundStock = 0 }) => shouldQuantity > refundStock) ? 1 : 0,
    extendDTOList: lines,
    ...courierOf(order, parcel),
    logistics: JSON.stringify({ context: latestUpdate?.context, time: latestUpdate?.ftime }),
  }
}
