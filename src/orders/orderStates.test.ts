import { expect, test } from 'vitest'
import { detailButtons, listButtons, stateText } from './orderStates'

const order = {
  state: 1,
  stateName: '服务器的说法',
  mode: 2,
  orderType: 1,
  isReminder: 1,
  invoiceState: 1,
  isEvaluate: 0,
  groupId: 8,
} as const
const allEnabled = { is_open_invoice: '1', is_open_comments: 1 }
const labels = (buttons: { label: string }[]) => buttons.map((it) => it.label).join(' ')

test.each([
  [1, '取消订单 立即付款', '取消订单 立即付款'],
  [2, '查看发票', '查看发票 申请售后'],
  [3, '提醒发货 查看发票', '查看发票 提醒发货 申请售后 联系客服'],
  [5, '查看发票 确认收货', '查看发票 申请售后 确认收货'],
  [6, '查看发票 确认收货', '查看发票 申请售后 确认收货 继续购物'],
  [7, '查看发票 立即评价', '查看发票 申请售后 继续购物'],
  [8, '', '删除订单 继续购物'],
  [9, '', '继续购物'],
  [22, '重新开方', '申请售后 重新开方'],
  [25, '', '申请售后 继续购物 联系客服'],
  [30, '', '继续购物'],
  [43, '', '继续购物'],
  [49, '', '申请售后 继续购物'],
])('state %i has the buttons "%s" in the order list and "%s" on the order page', (state, inList, onPage) => {
  expect([
    labels(listButtons({ ...order, state }, allEnabled)),
    labels(detailButtons({ ...order, state }, allEnabled)),
  ]).toEqual([inList, onPage])
})

test("hides the buttons that the order or the shop's settings don't allow", () => {
  const restrictedOrder = { ...order, state: 3, isReminder: 0, invoiceState: 0 } as const
  expect(labels(listButtons(restrictedOrder, allEnabled))).toBe('')
  expect(labels(listButtons({ ...order, state: 7 }, {}))).toBe('')
  expect(labels(listButtons({ ...order, state: 7, isEvaluate: 1 }, allEnabled))).toBe('查看发票 查看评价')
  expect(labels(detailButtons({ ...restrictedOrder, orderType: 4 }, allEnabled))).toBe('我的拼团 联系客服')
})

test.each([
  [1, 2, '待付款'],
  [3, 1, '待配货'],
  [3, 2, '服务器的说法'],
  [40, 2, '退款待支付'],
] as const)('state %i with delivery mode %i is shown as "%s"', (state, mode, text) =>
  expect(stateText({ ...order, state, mode })).toBe(text),
)
