import type { Shipment, ShipmentLine } from '../../src/types/order'
import { DeliveryMode, NO_SPECIFICATIONS } from '../../src/types/shop'
import type { Asked } from '../answer'
import { yuan } from '../shop/prices'
import { presale, shortTerms, specifications } from '../shop/productRows'
import { supplierOf } from '../shop/samples/suppliers'
import type { Row } from '../table'
import type { OrderedLine, Parcel, ShopOrder } from './orders'
import { courierOf, trackOf } from './tracking'

/** The values as JSON text, or the sign that there are none. */
export const specsText = (values: string[]) =>
  values.length > 0 ? JSON.stringify(specifications({ values })) : NO_SPECIFICATIONS

function shipmentLine(line: OrderedLine, index: number, order: Row<ShopOrder>, parcel: Parcel): ShipmentLine {
  const { goods, skuId, values, price, quantity, result } = line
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
    refundStock: 0,
    skuId,
    orderProductId: order.id * 100 + index,
    deliverId: parcel.id,
    isOtc: goods.isOtc,
    specsList: specifications({ values }),
    specs: specsText(values),
    estimatedDeliveryTime: presale(goods).estimatedDeliveryTime,
    appraisalDeliverExtend: result,
    outcomeName: result?.outcomeName,
    flawOutcomeName: result?.flawOutcomeName,
    productToLibrary: shortTerms(goods),
    refundOrderList: [],
    isJs: goods.deliverWay?.includes(DeliveryMode.sameCity),
  }
}

export function shipmentRow(asked: Asked, order: Row<ShopOrder>, parcel: Parcel): Shipment {
  const { context, ftime } = trackOf(order, parcel)[0] ?? {}
  return {
    id: parcel.id,
    orderId: order.id,
    state: parcel.state,
    mode: order.mode,
    pic: parcel.shippedAt && ['crate', 'record'].map((kind) => `/pictures/goods/${kind}-${parcel.id}.svg`).join(','),
    supplierName: supplierOf(asked.world.accounts, parcel.supplierId).name,
    isRefundStock: 1,
    extendDTOList: order.lines.flatMap((line, index) =>
      line.goods.supplierId === parcel.supplierId ? shipmentLine(line, index, order, parcel) : [],
    ),
    ...courierOf(order, parcel),
    logistics: JSON.stringify({ context, time: ftime }),
  }
}
