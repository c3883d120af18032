import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, registerPage, openPage } from '@/kit/pages'
import {
  order_appraisal_deliver,
  order_cancel,
  order_check,
  order_detail,
  order_list,
  order_pay,
  parcel_detail,
} from '@/types/endpoints'
import { OrderState } from '@/types/order'

let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

/** Returns the sample user's latest order in this state. */
async function findOrder(state: number, { parcelCount }: { parcelCount?: number } = {}) {
  const orders = await callServer('GET', order_list, { state, limit: 100 })
  return orders.find(({ deliverList }) => parcelCount === undefined || deliverList!.length === parcelCount)!
}

async function open(route: string, query = {}) {
  const page = await openAppWith(connection, route, query)
  return {
    ...page,
    async pressAndConfirm(button: string) {
      await page.press(button)
      dialogs[0]!.answer(true)
      await page.rendered()
    },
  }
}

test('an unpaid order can be cancelled and then deleted, which removes it from the order list', async () => {
  const { id } = await findOrder(OrderState.unpaid)
  const page = await open('mine/order/order')
  const isListed = () => page.app.findAll(`li.order a[href*="id=${id}"]`).length > 0
  expect(isListed()).toBe(true)
  openPage('mine/orderDet/orderDet', { id })
  await page.rendered()
  expect(page.readText()).toMatch(/应付金额￥316.00.*分钟后自动取消/)

  connection.network.responses[order_cancel] = new Response('', { status: 502 })
  await page.pressAndConfirm('取消订单')
  expect([toast.value?.message, page.readText()]).toEqual(['网络异常，请稍后重试', expect.stringContaining('待付款')])
  delete connection.network.responses[order_cancel]
  await page.pressAndConfirm('取消订单')
  expect(page.readText()).toContain('订单取消')
  expect(page.readText()).not.toContain('待付款')
  await page.pressAndConfirm('删除订单')
  expect(activePage.value?.route).toBe('mine/order/order')
  expect(isListed()).toBe(false)
})

test('shows both parcels of a split order, and confirms the receipt of each separately', async () => {
  const { id, deliverList } = await findOrder(OrderState.shipped, { parcelCount: 2 })
  const page = await open('mine/orderDet/orderDet', { id })
  expect(page.readText()).toMatch(/南窗唱片行.*待收货.*潮汐邮局.*慢转杂货.*待收货.*T恤/)
  await page.press('查看快递')
  expect(page.readText()).toMatch(/该订单已被拆分为2个包裹发货.*分单1.*顺丰速运.*正在派送.*潮汐邮局￥268.00x1.*分单2/)
  await page.press('查看全部')
  expect(activePage.value).toMatchObject({
    route: 'mine/logistics/logistics',
    query: { id: String(deliverList![0]!.id), orderId: String(id) },
  })
  await page.pressAndConfirm('确认收货')
  expect(activePage.value?.route).toBe('mine/deliverExtend/deliverExtend')
  await page.press('查看全部')
  expect(page.readText()).toContain('包裹已签收')
  expect(page.readText()).not.toContain('确认收货')
})

// `isReceived`, `isSupplier` and `isAppraisal` only have to be present; their value doesn't matter.
test.each([
  ['a buyer waiting for it', {}, parcel_detail, true],
  ['a buyer who has received it', { isReceived: true }, parcel_detail, false],
  ['a seller', { isSupplier: '' }, parcel_detail, false],
  ['a seller, for a parcel to the appraisal centre', { isAppraisal: 0 }, order_appraisal_deliver, false],
])(
  'shows "确认收货" on a parcel only to a buyer who hasn\'t received it: %s',
  async (_, query, endpoint, canReceive) => {
    const { id, deliverList } = await findOrder(OrderState.shipped)
    const parcelNumber = 10
    const page = await open('mine/logistics/logistics', { id: deliverList![0]!.id, fdidx: parcelNumber, ...query })
    expect(connection.requestsTo(endpoint)).toHaveLength(1)
    expect(page.readText()).toContain(`订单编号：${id}`)
    expect(page.readText()).toContain('分单一零物流')
    expect(page.readText().includes('确认收货')).toBe(canReceive)
  },
)

test.each([
  ['paid from balances', true, { route: 'product/pay/pay', query: { isSuccess: 'true', isRx: '1' } }],
  [
    'not confirmed as paid yet',
    false,
    { route: 'product/pay/pay', query: { isUnsure: 'true', money: '316.00', isRx: '1' } },
  ],
])('opens the payment result for an order with prescription medicine that is %s', async (_, isSuccess, resultPage) => {
  registerPage(
    'product/pay/pay',
    defineComponent(() => () => '支付结果'),
  )
  const order = await findOrder(OrderState.unpaid)
  connection.network.responses = {
    [order_detail]: { ...order, isOtc: '1' },
    // The server has completed the payment itself, so no payment app opens.
    [order_pay]: { type: 2 },
    [order_check]: { isSuccess },
  }
  const page = await open('mine/orderDet/orderDet', { id: order.id })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  await page.press('立即付款')
  // Meanwhile the app checks several times whether the payment has arrived.
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  await page.rendered()
  expect(activePage.value).toMatchObject(resultPage)
})
