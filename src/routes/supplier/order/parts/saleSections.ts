/** Sections of the seller's order list, each with its tabs. */
import { call } from '@/kit/http'
import { loadUserData } from '@/kit/userData'
import { orderCard, parcelCard, refundCard, type OrderCard } from '@/orders/orderCards'
import { toCards, type Tab } from '@/orders/orderSections'
import { order_appraisal_page, order_deliver_list, order_sell_list, orderRefund_sell_page } from '@/types/endpoints'
import { APPRAISAL_GENRE, OrderState, ShipmentState, type Order } from '@/types/order'
import type { OrderRefund } from '@/types/refund'
import type { SoldParcel } from '@/types/sales'
import { AuditNoticeType } from '@/types/userCentre'

const soldOrderCard = (order: Order): OrderCard => ({
  ...orderCard(order),
  link: { to: 'supplier/orderDet/orderDet', query: { id: order.id, code: order.code } },
})

const parcelStatusTexts: Record<number, string> = {
  [ShipmentState.onItsWay]: '待签收',
  [ShipmentState.signedFor]: '已签收',
}

/** Parcels that go through the appraisal centre have a page of their own. */
const soldParcelCard = (parcel: SoldParcel): OrderCard => ({
  ...parcelCard(parcel),
  link:
    Number(parcel.genre) === APPRAISAL_GENRE
      ? { to: 'supplier/deliverDet/index', query: { id: parcel.orderId, deliverId: parcel.id } }
      : { to: 'supplier/orderDet/orderDet', query: { id: parcel.orderId } },
  status: parcel.state === ShipmentState.notShipped ? undefined : (parcelStatusTexts[parcel.state] ?? '完成'),
  parcelToShip: parcel.state === ShipmentState.notShipped ? parcel : undefined,
})
/** Card for a parcel at the appraisal centre. The seller has already shipped it, so its shipping deadline is hidden. */
const appraisedParcelCard = (parcel: SoldParcel): OrderCard => {
  const card = soldParcelCard({ ...parcel, genre: APPRAISAL_GENRE })
  const goods = card.goods.map((it) => ({ ...it, shippingDeadline: undefined }))
  return { ...card, goods, status: undefined, parcelToShip: undefined }
}
const afterSalesCard = (refund: OrderRefund): OrderCard => ({
  ...refundCard(refund),
  link: { to: 'merchant/refundDetail', query: { id: refund.id } },
})

interface SaleTab extends Tab {
  /** The tab has a red dot while there are unread notices of this type. */
  noticeType?: number
}

const ordersTab = (name: string, state?: number): SaleTab => ({
  name,
  load: async (pageFields, { orderType, search }, showLoading) => {
    const fields = { ...pageFields, orderType, search, state, isDisplay: 0 }
    return toCards(await call('GET', order_sell_list, fields, { showLoading }), soldOrderCard)
  },
})
const parcelsTab = (name: string, state: number, noticeType: number): SaleTab => ({
  name,
  noticeType,
  load: async (pageFields, { orderType }, showLoading) => {
    const fields = { ...pageFields, orderType, state, isSupplier: 1 }
    return toCards(await call('GET', order_deliver_list, fields, { showLoading }), soldParcelCard)
  },
})
const appraisalsTab = (name: string): SaleTab => ({
  name,
  load: async (pageFields, { orderType }, showLoading) =>
    toCards(
      await loadUserData((userId) =>
        call('GET', order_appraisal_page, { ...pageFields, orderType, inState: 1, userId }, { showLoading }),
      ),
      appraisedParcelCard,
    ),
})
const afterSalesTab = (name: string, refundStates?: number, noticeType?: number): SaleTab => ({
  name,
  noticeType,
  load: async (pageFields) =>
    toCards(await call('GET', orderRefund_sell_page, { ...pageFields, refundStates }), afterSalesCard),
})

/** Values of the request field `refundStates`. The buyer's list uses different ones. */
const AfterSalesTabCode = { inProgress: 1, failed: 2, completed: 3 } as const

const { saleToShip, saleToReceive, saleInAfterSales } = AuditNoticeType

export const saleSections: { name: string; tabs: SaleTab[] }[] = [
  {
    name: '订单中心',
    tabs: [
      ordersTab('全部'),
      ordersTab('待付款', OrderState.unpaid),
      parcelsTab('待发货', ShipmentState.notShipped, saleToShip),
      appraisalsTab('鉴定中'),
      parcelsTab('待收货', ShipmentState.onItsWay, saleToReceive),
      ordersTab('已完成', OrderState.completed),
    ],
  },
  {
    name: '售后中心',
    tabs: [
      afterSalesTab('全部'),
      afterSalesTab('售后中', AfterSalesTabCode.inProgress, saleInAfterSales),
      afterSalesTab('售后失败', AfterSalesTabCode.failed),
      afterSalesTab('售后完成', AfterSalesTabCode.completed),
    ],
  },
]
