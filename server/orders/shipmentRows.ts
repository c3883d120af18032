import { IN_APPRAISAL, type Shipment, type ShipmentLine, ShipmentState } from '../../src/types/order'
import { DeliveryMode } from '../../src/types/shop'
import type { ApiRequest } from '../endpoints'
import { yuan } from '../shop/prices'
import { presale, shortTerms, specifications, specsText } from '../shop/productRows'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { lineOf, type ShopOrder } from './orders'
import type { Parcel, Pieces } from './parcels'
import { refundRow } from './refundRows'
import { courierOf, trackOf } from './tracking'
import { remainingLines } from './remainingGoods'

function shipmentLine(order: Row<ShopOrder>, parcel: Parcel, pieces: Pieces): ShipmentLine {
  const { lineId, quantity } = pieces
  const { goods, skuId, values, price, result } = lineOf(order, pieces)
  const lineRefunds = order.refunds.filter(
    (it) => it.parcelId === parcel.id && it.pieces.some((of) => of.lineId === lineId),
  )
  const refundable = remainingLines(order, parcel.id).find((it) => it.lineId === lineId)?.free ?? 0
  return {
    productId: goods.id,
    productName: goods.title,
    pic: goods.pic,
    money: yuan(price),
    salePrice: yuan(price),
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
    specs: specsText(values),
    estimatedDeliveryTime: presale(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: result,
    outcomeName: result?.outcomeName,
    flawOutcomeName: result?.flawOutcomeName,
    productToLibrary: shortTerms(goods),
    refundOrderList: lineRefunds.reverse().map((refund) => refundRow(order, refund)),
    isJs: order.mode === DeliveryMode.sameCity,
  }
}

const samplePhotos = ({ id }: Parcel) =>
  ['crate', 'record'].map((kind) => `/pictures/goods/${kind}-${id}.svg`).join(',')

/** Response row of a parcel. Pass one from `remainingParcels` to leave out refunded pieces. */
export function shipmentRow(request: ApiRequest, order: Row<ShopOrder>, parcel: Parcel): Shipment {
  const { context, ftime } = trackOf(order, parcel)[0] ?? {}
  const lines = parcel.pieces.map((pieces) => shipmentLine(order, parcel, pieces))
  return {
    id: parcel.id,
    orderId: order.id,
    state: parcel.state,
    mode: order.mode,
    genre: parcel.appraisal && parcel.state === ShipmentState.notShipped ? IN_APPRAISAL : undefined,
    pic: parcel.shippedAt && (parcel.carrier ? parcel.carrier.pic : samplePhotos(parcel)),
    supplierName: supplierOf(request.world.accounts, parcel.supplierId).name,
    isRefundStock: lines.some(({ shouldQuantity, refundStock = 0 }) => shouldQuantity > refundStock) ? 1 : 0,
    extendDTOList: lines,
    ...courierOf(order, parcel),
    logistics: JSON.stringify({ context, time: ftime }),
  }
}
