import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { msg, toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import {
  api_orderRefund_page,
  appraisal_deliver_refuse,
  order_appraisal_page,
  order_list,
  order_receiving,
} from '@/types/endpoints'

let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

async function openOrders(query = {}) {
  const page = await openAppWith(connection, 'mine/order/order', query)
  return {
    ...page,
    rows: () => page.app.findAll('.page:not(.covered) li.order').map((it) => it.text()),
    async answer(choice: boolean) {
      dialogs[0]!.answer(choice)
      await page.rendered()
    },
  }
}

test('each tab loads its own orders, and the rows show their products and amounts', async () => {
  const orders = await openOrders()
  expect(connection.requestsTo(order_list)[0]!.fields).toEqual({ page: '1', limit: '10', isDisplay: '0' })
  expect(orders.rows()).toHaveLength(10)
  expect(orders.rows().find((it) => it.includes('待自提'))).toContain('提货码：')

  await orders.press('待发货')
  expect(connection.requestsTo(order_list).at(-1)!.fields.state).toBe('3')
  await orders.press('鉴定中')
  expect(connection.requestsTo(order_appraisal_page)[0]!.fields).toEqual({
    page: '1',
    limit: '10',
    inState: '1',
    toUid: '1',
  })
  expect(orders.rows()).toHaveLength(2)
  for (const text of [
    'Kitchen Radio',
    '鉴定结果',
    '商品总金额：￥222.10 (含运费￥15.00)',
    '真伪鉴定费：￥20.00',
    '确认',
  ])
    expect(orders.rows()[0]).toContain(text)

  await orders.press('售后中心')
  await orders.press('售后失败')
  expect(connection.requestsTo(api_orderRefund_page).at(-1)!.fields).toEqual({
    page: '1',
    limit: '10',
    stateType: '3',
    uid: '1',
  })
  expect(orders.rows()[0]).toMatch(/软木唱片垫.*×2.*总计：￥126.00.*售后审核未通过/)
  await orders.press(orders.app.find('.page:not(.covered) li.order a').text())
  expect(activePage.value?.route).toBe('mine/orderDet/orderDet')
  goBack()
  await orders.rendered()
  expect(connection.sentRequests.at(-1)!.fields.stateType).toBe('3')
})

test('tapping the active tab reloads it and clears the search field', async () => {
  const { app, press } = await openOrders()
  const search = app.find<HTMLInputElement>('.page:not(.covered) input')
  await search.setValue('Kitchen')
  await press('全部')
  expect([connection.requestsTo(order_list).length, search.element.value]).toEqual([2, ''])
})

test('cancels an order after confirmation, and removes it from its tab', async () => {
  const orders = await openOrders({ state: 1 })
  await orders.press('取消订单')
  await orders.answer(false)
  expect(orders.rows()).toHaveLength(1)
  await orders.press('取消订单')
  await orders.answer(true)
  expect(orders.rows()).toEqual([])
  expect(orders.readText()).toContain('还没有订单哦')
})

test('shows the new state of an order even if the list fails to reload', async () => {
  const orders = await openOrders({ state: 5 })
  const [first] = orders.rows()
  connection.network.responses[order_list] = new Response('', { status: 502 })
  await orders.press('确认收货')
  await orders.answer(true)
  expect(first).toContain('待收货')
  expect(orders.rows()[0]).toContain('订单完成')
})

test('declines an appraised item only once the server has confirmed, then hides the button', async () => {
  const orders = await openOrders({ state: 111 })
  connection.network.responses[appraisal_deliver_refuse] = new Response('', { status: 502 })
  await orders.press('拒绝')
  expect([toast.value?.message, dialogs]).toEqual(['网络异常，请稍后重试', []])
  delete connection.network.responses[appraisal_deliver_refuse]
  await orders.press('拒绝')
  expect(dialogs[0]!.content).toBe('您已拒绝该商品继续发货，等待卖家审核退款')
  await orders.answer(true)
  expect(orders.rows()[0]).not.toContain('拒绝')
  expect(connection.requestsTo(appraisal_deliver_refuse)).toHaveLength(2)
})

test('shows no error if declining an appraised item succeeded despite a dropped response', async () => {
  const orders = await openOrders({ state: 111 })
  msg('–')
  connection.network.droppedPath = appraisal_deliver_refuse
  await orders.press('拒绝')
  expect([toast.value?.message, dialogs[0]?.content]).toEqual(['–', expect.stringContaining('您已拒绝')])
})

test('updates the list when a slow response arrives after the user has gone back from the order', async () => {
  const orders = await openOrders({ state: 5 })
  const countBefore = orders.rows().length
  await orders.press(orders.app.find('.page:not(.covered) li.order a').text())
  const originalFetch = fetch
  let releaseRequest = () => {}
  const delay = new Promise<void>((resolve) => (releaseRequest = resolve))
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (url.includes(order_receiving)) await delay
    return originalFetch(url, init)
  })
  await orders.press('确认收货')
  await orders.answer(true)
  goBack()
  await orders.rendered()
  expect(orders.rows()).toHaveLength(countBefore)
  releaseRequest()
  await orders.rendered()
  expect(orders.rows()).toHaveLength(countBefore - 1)
})
