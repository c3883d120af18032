import { expect, test } from 'vitest'
import { OrderType } from '@/types/cart'
import { OrderState } from '@/types/order'
import { RefundState } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import { detailButtons, listButtons, stateText } from './orderStates'

const TEXT_FROM_SERVER = '服务器的说法'
const order = {
  state: OrderState.unpaid,
  stateName: TEXT_FROM_SERVER,
  mode: DeliveryMode.mail,
  orderType: OrderType.ordinary,
  isReminder: 1,
  invoiceState: 1,
  isEvaluate: 0,
  groupId: 8,
} as const
const allButtonsEnabled = { is_open_invoice: '1', is_open_comments: 1 }
const labels = (buttons: { label: string }[]) => buttons.map((it) => it.label).join(' ')

test.each([
  [OrderState.unpaid, '取消订单 立即付款', '取消订单 立即付款'],
  [OrderState.toConfirm, '查看发票', '查看发票 申请售后'],
  [OrderState.toShip, '提醒发货 查看发票', '查看发票 提醒发货 申请售后 联系客服'],
  [OrderState.shipped, '查看发票 确认收货', '查看发票 申请售后 确认收货'],
  [OrderState.received, '查看发票 确认收货', '查看发票 申请售后 确认收货 继续购物'],
  [OrderState.completed, '查看发票 立即评价', '查看发票 申请售后 继续购物'],
  [OrderState.cancelled, '', '删除订单 继续购物'],
  [OrderState.closed, '', '继续购物'],
  [OrderState.prescriptionFailed, '重新开方', '申请售后 重新开方'],
  [OrderState.prescriptionInReview, '', '申请售后 继续购物 联系客服'],
  [RefundState.requested, '', '继续购物'],
  [RefundState.refunded, '', '继续购物'],
  [RefundState.cancelled, '', '申请售后 继续购物'],
])('state %i has the buttons "%s" in the order list and "%s" on the order page', (state, inList, onPage) => {
  expect([
    labels(listButtons({ ...order, state }, allButtonsEnabled)),
    labels(detailButtons({ ...order, state }, allButtonsEnabled)),
  ]).toEqual([inList, onPage])
})

test("shows only the buttons that both the order's fields and the server configuration allow", () => {
  const restrictedOrder = { ...order, state: OrderState.toShip, isReminder: 0, invoiceState: 0 } as const
  expect(labels(listButtons(restrictedOrder, allButtonsEnabled))).toBe('')
  expect(labels(listButtons({ ...order, state: OrderState.completed }, {}))).toBe('')
  expect(labels(listButtons({ ...order, state: OrderState.completed, isEvaluate: 1 }, allButtonsEnabled))).toBe(
    '查看发票 查看评价',
  )
  expect(labels(detailButtons({ ...restrictedOrder, orderType: OrderType.team }, allButtonsEnabled))).toBe(
    '我的拼团 联系客服',
  )
})

test.each([
  [OrderState.unpaid, DeliveryMode.mail, '待付款'],
  [OrderState.toShip, DeliveryMode.pickup, '待配货'],
  [OrderState.toShip, DeliveryMode.mail, TEXT_FROM_SERVER],
  [RefundState.toPay, DeliveryMode.mail, '退款待支付'],
] as const)('state %i with delivery mode %i is shown as "%s"', (state, mode, text) =>
  expect(stateText({ ...order, state, mode })).toBe(text),
)
