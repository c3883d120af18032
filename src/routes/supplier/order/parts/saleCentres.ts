/** Tabs of the seller's order list: orders and their parcels by status, and after-sales requests. */
import { call } from '@/kit/http'
import { signedInUserId } from '@/kit/signIn'
import { orderCard, parcelCard, refundCard, type OrderCard } from '@/orders/orderCards'
import { toCards, type Tab } from '@/orders/orderCentre'
import { order_appraisal_page, order_deliver_list, order_sell_list, orderRefund_sell_page } from '@/types/endpoints'
import { IN_APPRAISAL, OrderState, ShipmentState, type Order } from '@/types/order'
import type { OrderRefund } from '@/types/refund'
import type { SoldParcel } from '@/types/sales'
import { AuditNoticeType } from '@/types/userCentre'

const soldOrder = (order: Order): OrderCard => ({
  ...orderCard(order),
  link: { to: 'supplier/orderDet/orderDet', query: { id: order.id, code: order.code } },
})

const parcelStates: Record<number, string> = { [ShipmentState.onItsWay]: '待签收', [ShipmentState.signedFor]: '已签收' }

/** Parcels that go through the appraisal centre have a page of their own. */
const soldParcel = (parcel: SoldParcel): OrderCard => ({
  ...parcelCard(parcel),
  link:
    Number(parcel.genre) === IN_APPRAISAL
      ? { to: 'supplier/deliverDet/index', query: { id: parcel.orderId, deliverId: parcel.id } }
      : { to: 'supplier/orderDet/orderDet', query: { id: parcel.orderId } },
  status: parcel.state === ShipmentState.notShipped ? undefined : (parcelStates[parcel.state] ?? '完成'),
  parcel: parcel.state === ShipmentState.notShipped ? parcel : undefined,
})
/** The seller has already shipped this parcel to the appraisal centre, so its shipping deadline is hidden. */
const parcelInAppraisal = (parcel: SoldParcel): OrderCard => {
  const card = soldParcel({ ...parcel, genre: IN_APPRAISAL })
  const goods = card.goods.map((it) => ({ ...it, shippingDeadline: undefined }))
  return { ...card, goods, status: undefined, parcel: undefined }
}
const request = (refund: OrderRefund): OrderCard => ({
  ...refundCard(refund),
  link: { to: 'merchant/refundDetail', query: { id: refund.id } },
})

interface SaleTab extends Tab {
  /** Type of the unread notices that put a badge on the tab. */
  notice?: number
}

const orders = (name: string, state?: number): SaleTab => ({
  name,
  load: async (form, { orderType, search }, showLoading) => {
    const fields = { ...form, orderType, search, state, isDisplay: 0 }
    return toCards(await call('GET', order_sell_list, fields, showLoading), soldOrder)
  },
})
const parcels = (name: string, state: number, notice: number): SaleTab => ({
  name,
  notice,
  load: async (form, { orderType }, showLoading) => {
    const fields = { ...form, orderType, state, isSupplier: 1 }
    return toCards(await call('GET', order_deliver_list, fields, showLoading), soldParcel)
  },
})
const appraisals = (name: string): SaleTab => ({
  name,
  load: async (form, { orderType }, showLoading) => {
    const fields = { ...form, orderType, inState: 1, userId: signedInUserId() }
    return toCards(await call('GET', order_appraisal_page, fields, showLoading), parcelInAppraisal)
  },
})
const requests = (name: string, refundStates?: number, notice?: number): SaleTab => ({
  name,
  notice,
  load: async (form) => toCards(await call('GET', orderRefund_sell_page, { ...form, refundStates }), request),
})

/** Status codes of the after-sales tabs. The buyer's list uses different ones. */
const [UNDER_WAY, FAILED, COMPLETED] = [1, 2, 3]

const { saleToShip, saleToReceive, saleInAfterSales } = AuditNoticeType

export const saleCentres: { name: string; tabs: SaleTab[] }[] = [
  {
    name: '订单中心',
    tabs: [
      orders('全部'),
      orders('待付款', OrderState.unpaid),
      parcels('待发货', ShipmentState.notShipped, saleToShip),
      appraisals('鉴定中'),
      parcels('待收货', ShipmentState.onItsWay, saleToReceive),
      orders('已完成', OrderState.completed),
    ],
  },
  {
    name: '售后中心',
    tabs: [
      requests('全部'),
      requests('售后中', UNDER_WAY, saleInAfterSales),
      requests('售后失败', FAILED),
      requests('售后完成', COMPLETED),
    ],
  },
]
