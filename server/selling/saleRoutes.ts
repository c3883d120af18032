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
import type { ParcelDetail, ParcelSent, SplitLine } from '../../src/types/sales'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { orderRow, parcelRow } from '../orders/orderRows'
import type { Carrier } from '../orders/parcels'
import { sendToAppraisal, shipParcel, splitParcel } from '../orders/parcelSteps'
import { appraisalCentre } from '../orders/appraisalCentre'
import { refundChoices } from '../orders/refundChoices'
import { orderFor, visibleOrder, soldOrders } from '../orders/sides'
import { appraisalStep } from '../orders/tracking'
import { canBeSent, type Sale, salesOf, sentBySeller } from './sales'

/** Filters the seller's orders by state, type and search text: order number, recipient or product title. */
function wantedSales(asked: Asked) {
  const [state, type] = [asked.number('state'), asked.number('orderType')]
  const words = asked.text('search').trim().toLowerCase()
  return soldOrders(asked.world, asked.signedIn())
    .filter((it) => (!state || it.state === state) && (!type || it.orderType === type))
    .filter(({ id, name, lines }) =>
      [String(id), name, ...lines.map(({ goods }) => goods.title)].some((it) => it.toLowerCase().includes(words)),
    )
}

/** Returns the seller's parcels of one order, or those in one state. */
function wantedParcels(asked: Asked): Sale[] {
  const sent = sentBySeller(asked.world, asked.signedIn())
  const [order, state, type] = [asked.number('orderId'), asked.number('state'), asked.number('orderType')]
  if (order) return sent.filter((it) => it.order.id === order)
  const listed = state === ShipmentState.notShipped ? sent.filter(canBeSent) : sent
  return listed.filter(({ order: it, parcel }) => parcel.state === state && (!type || it.orderType === type))
}

function ownParcel(asked: Asked<{ id?: unknown }>): number {
  const own = salesOf(asked.world, asked.signedIn()).find(({ parcel }) => parcel.id === asked.number('id'))
  if (!own) throw new Refusal('该包裹不存在')
  return own.parcel.id
}

function carrierOf(asked: Asked<ParcelSent>): Carrier {
  const [express, expressNo, pic] = [asked.text('express'), asked.text('expressNo').trim(), asked.text('pic')]
  if (!express || !expressNo) throw new Refusal('请填写快递公司和单号')
  if (!pic) throw new Refusal('请上传发货商品图片的实拍凭证')
  return { express, expressNo, pic }
}

function parcelDetail(asked: Asked<{ id: unknown }>): ParcelDetail {
  const { order, parcel } = asked.world.orders.parcel(asked.number('id'))
  const visible = orderFor(asked, order.id)
  if (!visible.parcels.includes(parcel)) throw new Refusal('该包裹不存在')
  const { id, state } = parcel
  return {
    ...orderRow(asked, visible),
    deliverState: appraisalStep(parcel),
    deliverExtendList: parcelRow(asked, visible, parcel).extendDTOList,
    items: { id, orderId: order.id, mode: order.mode, state },
  }
}

/** Endpoints for a seller's orders and for shipping the parcels. */
export function saleRoutes({ get, post }: Endpoints) {
  get(order_sell_list, (asked) => asked.page(wantedSales(asked)).map((order) => orderRow(asked, order)))
  get(order_deliver_list, (asked) => {
    const parcels = wantedParcels(asked)
    const listed = asked.number('orderId') ? parcels : asked.page(parcels)
    return { list: listed.map(({ order, parcel }) => parcelRow(asked, order, parcel)) }
  })
  get(order_deliver_detail, parcelDetail)
  get(refund_express, () => refundChoices.express)
  get(order_returnAddress, (asked) => {
    const { isAppraisal } = visibleOrder(asked, 'orderId')
    const { name, phone, address } = appraisalCentre
    return isAppraisal ? { contactName: name, contactPhone: phone, address } : null
  })

  post(order_deliver_send, (asked) => {
    shipParcel(asked.world, ownParcel(asked), { carrier: carrierOf(asked) })
    return null
  })
  post(order_deliver_save, (asked) => {
    sendToAppraisal(asked.world, ownParcel(asked), carrierOf(asked))
    return null
  })
  post(order_deliver_split, (asked) => {
    const lines = asked.json<SplitLine[]>('extendDTOList') ?? []
    const taken = lines.map((it) => ({ lineId: Number(it.orderProductId), quantity: Number(it.currentQuantity ?? 0) }))
    splitParcel(asked.world, ownParcel(asked), taken)
    return null
  })
}
