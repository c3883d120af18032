import { expect, test } from 'vitest'
import { OrderType } from '@/types/cart'
import { config_get, order_list } from '@/types/endpoints'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode } from '@/types/shop'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

/** Order that costs 12 yuan and 500 points. */
const order = {
  id: 5,
  code: '628104',
  orderType: OrderType.points,
  mode: DeliveryMode.mail,
  money: 12,
  discountMoney: 500,
  products: [],
}
const { unpaid, toShip, shipped, completed } = OrderState

test.each<[description: string, fields: Partial<Order>, texts: string[], buttons: string[]]>([
  ['an unpaid order', { state: unpaid }, ['编号：5', '合计：500积分+￥12.00'], ['取消订单', '立即付款']],
  ['a paid order for pickup', { state: toShip, mode: DeliveryMode.pickup }, ['提货码：628104', '待配货'], ['申请售后']],
  ['a shipped order', { state: shipped, stateName: '待收货' }, ['待收货'], ['申请售后', '确认收货']],
  ['a completed order without a review', { state: completed }, [], ['立即评价']],
  ['a completed order with a review', { state: completed, isEvaluate: 1 }, [], []],
  // Team orders have no after-sales. Their `discountMoney` is an amount in yuan.
  ['a shipped team order', { state: shipped, orderType: OrderType.team }, ['优惠金额：￥500.00'], ['确认收货']],
])('shows the amounts, codes and buttons of %s', async (_, fields, texts, buttons) => {
  const connection = connect()
  signInUser()
  const { responses } = connection.network
  // After-sales requests and reviews are enabled.
  responses[config_get] = { isRefund: 1, is_open_comments: 1 }
  responses[order_list] = [{ ...order, ...fields }]
  const { app } = await openAppWith(connection, 'integralshop/order/order', { orderType: OrderType.points })
  const row = app.find('li.order')
  for (const text of texts) expect(row.text()).toContain(text)
  expect(row.findAll('button').map((it) => it.text())).toEqual(buttons)
})
