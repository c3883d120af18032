import { beforeEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { msg, toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { SIGN_IN_ROUTE } from '@/kit/signIn'
import { removeStorage } from '@/kit/storage'
import {
  api_orderRefund_page,
  appraisal_deliver_refuse,
  order_appraisal_page,
  order_list,
  order_receiving,
} from '@/types/endpoints'
import { OrderState } from '@/types/order'
import { AfterSalesTab } from '@/types/refund'
import { APPRAISAL_TAB_STATE } from './parts/orderSections'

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
    async answerDialog(isConfirmed: boolean) {
      dialogs[0]!.answer(isConfirmed)
      await page.rendered()
    },
  }
}

test('each tab loads its own orders or after-sales requests, with their products and amounts', async () => {
  const orders = await openOrders()
  expect(connection.requestsTo(order_list)[0]!.fields).toEqual({ page: '1', limit: '10', isDisplay: '0' })
  expect(orders.rows()).toHaveLength(10)
  expect(orders.rows().find((it) => it.includes('待自提'))).toContain('提货码：')

  await orders.press('待发货')
  expect(connection.requestsTo(order_list).at(-1)!.fields.state).toBe(String(OrderState.toShip))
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
    stateType: String(AfterSalesTab.failed),
    uid: '1',
  })
  expect(orders.rows()[0]).toMatch(/软木唱片垫.*×2.*总计：￥126.00.*售后审核未通过/)
  await orders.press(orders.app.find('.page:not(.covered) li.order a').text())
  expect(activePage.value?.route).toBe('mine/orderDet/orderDet')
  goBack()
  await orders.rendered()
  // The same tab is still selected and has been reloaded.
  expect(connection.sentRequests.at(-1)!.fields.stateType).toBe(String(AfterSalesTab.failed))
})

test('if the session has expired, opens the sign-in page instead of loading the after-sales requests of all users', async () => {
  const orders = await openOrders()
  removeStorage('userInfo')
  await orders.press('售后中心')
  expect(connection.requestsTo(api_orderRefund_page)).toEqual([])
  expect(activePage.value!.route).toBe(SIGN_IN_ROUTE)
})

test('tapping the active tab reloads it and clears the search field', async () => {
  const { app, press } = await openOrders()
  const search = app.find<HTMLInputElement>('.page:not(.covered) input')
  await search.setValue('Kitchen')
  await press('全部')
  expect([connection.requestsTo(order_list).length, search.element.value]).toEqual([2, ''])
})

test('cancels an order only after confirmation, and removes it from the tab of unpaid orders', async () => {
  const orders = await openOrders({ state: OrderState.unpaid })
  await orders.press('取消订单')
  await orders.answerDialog(false)
  expect(orders.rows()).toHaveLength(1)
  await orders.press('取消订单')
  await orders.answerDialog(true)
  expect(orders.rows()).toEqual([])
  expect(orders.readText()).toContain('还没有订单哦')
})

test('shows a received order as completed even if the list fails to reload', async () => {
  const orders = await openOrders({ state: OrderState.shipped })
  const [rowBefore] = orders.rows()
  connection.network.responses[order_list] = new Response('', { status: 502 })
  await orders.press('确认收货')
  await orders.answerDialog(true)
  expect(rowBefore).toContain('待收货')
  expect(orders.rows()[0]).toContain('订单完成')
})

test('refusing an appraised item takes effect only once the server has confirmed it, and then hides the button', async () => {
  const orders = await openOrders({ state: APPRAISAL_TAB_STATE })
  connection.network.responses[appraisal_deliver_refuse] = new Response('', { status: 502 })
  await orders.press('拒绝')
  expect([toast.value?.message, dialogs]).toEqual(['网络异常，请稍后重试', []])
  delete connection.network.responses[appraisal_deliver_refuse]
  await orders.press('拒绝')
  expect(dialogs[0]!.content).toBe('您已拒绝该商品继续发货，等待卖家审核退款')
  await orders.answerDialog(true)
  expect(orders.rows()[0]).not.toContain('拒绝')
  expect(connection.requestsTo(appraisal_deliver_refuse)).toHaveLength(2)
})

test('shows no error if the server has received the refusal of an appraised item despite a dropped response', async () => {
  const orders = await openOrders({ state: APPRAISAL_TAB_STATE })
  // An error message would replace this one.
  msg('earlier message')
  connection.network.droppedPath = appraisal_deliver_refuse
  await orders.press('拒绝')
  expect([toast.value?.message, dialogs[0]?.content]).toEqual(['earlier message', expect.stringContaining('您已拒绝')])
})

test('removes a received order from its tab even if the response arrives after the user has gone back to the list', async () => {
  const orders = await openOrders({ state: OrderState.shipped })
  const rowCountBefore = orders.rows().length
  await orders.press(orders.app.find('.page:not(.covered) li.order a').text())
  const originalFetch = fetch
  let releaseRequest = () => {}
  const requestReleased = new Promise<void>((resolve) => (releaseRequest = resolve))
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    if (url.includes(order_receiving)) await requestReleased
    return originalFetch(url, init)
  })
  await orders.press('确认收货')
  await orders.answerDialog(true)
  goBack()
  await orders.rendered()
  expect(orders.rows()).toHaveLength(rowCountBefore)
  releaseRequest()
  await orders.rendered()
  expect(orders.rows()).toHaveLength(rowCountBefore - 1)
})
