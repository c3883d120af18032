import { expect, test } from 'vitest'
import type { Order } from '@/types/order'
import { config_get, order_list } from '@/types/endpoints'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

const order = { id: 5, code: '628104', orderType: 11, mode: 2, money: 12, discountMoney: 500, products: [] }

test.each<[why: string, fields: Partial<Order>, texts: string[], buttons: string[]]>([
  ['unpaid', { state: 1 }, ['编号：5', '合计：500积分+￥12.00'], ['取消订单', '立即付款']],
  ['paid, for pickup', { state: 3, mode: 1 }, ['提货码：628104', '待配货'], ['申请售后']],
  ['shipped', { state: 5, stateName: '待收货' }, ['待收货'], ['申请售后', '确认收货']],
  ['completed, not reviewed yet', { state: 7 }, [], ['立即评价']],
  ['completed and reviewed', { state: 7, isEvaluate: 1 }, [], []],
  ['team order, without after-sales', { state: 5, orderType: 4 }, ['优惠金额：￥500.00'], ['确认收货']],
])('shows the right texts and buttons for an order: %s', async (_, fields, texts, buttons) => {
  const connection = connect()
  signInUser()
  const { responses } = connection.network
  responses[config_get] = { isRefund: 1, is_open_comments: 1 }
  responses[order_list] = [{ ...order, ...fields }]
  const { app } = await openAppWith(connection, 'integralshop/order/order', { orderType: 11 })
  const row = app.find('li.order')
  for (const text of texts) expect(row.text()).toContain(text)
  expect(row.findAll('button').map((it) => it.text())).toEqual(buttons)
})
