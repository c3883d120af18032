/** The two sections of the buyer's order list: orders and after-sales requests. */
import { call } from '@/kit/http'
import { loadUserData } from '@/kit/userData'
import { api_orderRefund_page, order_appraisal_page, order_list } from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { AfterSalesTab } from '@/types/refund'
import { appraisalCard, orderCard, refundCard } from '@/orders/orderCards'
import { toCards, type OrderSection, type Tab } from '@/orders/orderSections'

const orderTab = (name: string, state?: number): Tab => ({
  name,
  state,
  load: async (pageFields, filter, showLoading) =>
    toCards(
      await call('GET', order_list, { ...pageFields, ...filter, state, isDisplay: 0 }, { showLoading }),
      orderCard,
    ),
})

/** Not an order state: value of the `state` query parameter that selects the appraisal tab. */
export const APPRAISAL_TAB_STATE = 111
const appraisalTab = (name: string): Tab => ({
  name,
  state: APPRAISAL_TAB_STATE,
  load: async (pageFields, filter, showLoading) =>
    toCards(
      await loadUserData((toUid) =>
        call('GET', order_appraisal_page, { ...pageFields, ...filter, inState: 1, toUid }, { showLoading }),
      ),
      appraisalCard,
    ),
})

const refundTab = (name: string, stateType?: number): Tab => ({
  name,
  load: async (pageFields) =>
    toCards(
      await loadUserData((uid) => call('GET', api_orderRefund_page, { ...pageFields, stateType, uid })),
      refundCard,
    ),
})

const { unpaid, toShip, shipped, completed } = OrderState
const { underWay, failed, completed: refundCompleted } = AfterSalesTab
export const orderSections: OrderSection[] = [
  {
    name: '订单中心',
    tabs: [
      orderTab('全部'),
      orderTab('待付款', unpaid),
      orderTab('待发货', toShip),
      appraisalTab('鉴定中'),
      orderTab('待收货', shipped),
      orderTab('已完成', completed),
    ],
  },
  {
    name: '售后中心',
    tabs: [
      refundTab('全部'),
      refundTab('售后中', underWay),
      refundTab('售后失败', failed),
      refundTab('售后完成', refundCompleted),
    ],
  },
]
