import { afterEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { order_cancel, order_check, order_list, order_pay } from '@/types/endpoints'
import { OrderState } from '@/types/order'

const PAGE = 'product/pay/pay'
afterEach(() => vi.useRealTimers())

test.each([
  [{ isSuccess: true }, ['查看订单', '返回商城首页'], '支付成功'],
  [{ isSuccess: true, orderId: 7, isRx: 1 }, ['去开处方'], '需要医生开处方后才能发货'],
  [{ isSuccess: true, vip: true }, ['会员中心', '返回商城首页'], '支付成功'],
  [{ isSuccess: true, balance: true }, ['查看余额', '返回商城首页'], '支付成功'],
  [{ id: 7, money: '39.90' }, ['重新支付'], '支付失败，请重新支付￥39.90'],
])('opened with %o, shows the buttons %o', async (query, buttons, explanation) => {
  const { app, readText } = await openAppWith(connect(), PAGE, query)
  expect(app.findAll('.page:not(.covered) .actions button').map((it) => it.text())).toEqual(buttons)
  expect(readText()).toContain(explanation)
})

test('shows 支付成功 on the same page after paying at the cashier and going back', async () => {
  const device = connect()
  signInUser()
  const { press, readText } = await openAppWith(device, PAGE, { id: '1001', money: '39.90' })
  expect(device.requestsTo(order_check)).toHaveLength(0)
  await press('重新支付')
  expect(device.requestsTo(order_pay)).toHaveLength(1)
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  // Submits the payment form of the cashier page.
  await device.server.request(activePage.value!.query.url!, {
    method: 'POST',
    body: new URLSearchParams({ paid: 'true' }),
  })

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  goBack()
  await device.settled()
  await vi.advanceTimersByTimeAsync(900)
  await device.settled()
  expect(activePage.value!.route).toBe(PAGE)
  expect(readText()).toContain('支付成功')
  expect(readText()).toContain('查看订单')
})

test.each([
  [{ isUnsure: true }, '尚未付款，继续支付'],
  [{}, '重新支付'],
])(
  'if the order has been cancelled on another phone, opening the page with %o and tapping %s leads to the order list',
  async (query, button) => {
    const device = connect()
    signInUser()
    const { id } = (await callServer('GET', order_list, { state: OrderState.unpaid }))[0]!
    const { press } = await openAppWith(device, PAGE, { id, money: '39.90', ...query })
    await callServer('POST', order_cancel, { id })
    await press(button)
    expect([activePage.value!.route, toast.value?.message]).toEqual(['mine/order/order', '该订单已取消，请重新下单'])
  },
)
