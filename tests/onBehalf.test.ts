import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, fetchOrders, tap } from './support/buyer'

const openPhone = usePhone()
const BUYER = '13800000001'
const readAmountDue = (phone: Page) => activePage(phone).locator('.foot .price').innerText()

/** Delivers the next request to the server, but drops the response. */
const dropResponse = (phone: Page, path: string) =>
  phone.route(
    path,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

test('a purchase on behalf costs the same in the request, at the cashier and in its only order', async () => {
  const phone = await openPhone('#/library/applyPurchase/index', BUYER, { isAgreeDg: true })
  await activePage(phone).getByRole('link', { name: '从唱片库导入' }).click()
  await activePage(phone).getByText('橘子汽水').first().click()
  await tap(phone, '确认选择')
  await activePage(phone).getByLabel('代购数量').fill('1')
  await activePage(phone).getByLabel('理想价格').fill('320.5')
  await activePage(phone).getByRole('link', { name: '收货信息' }).click()
  await activePage(phone).getByText('唱片散步者').first().click()
  await tap(phone, '申请代购')
  await activePage(phone).getByText('待平台审核', { exact: true }).waitFor()
  await tap(phone, '查看我的代购')

  const request = activePage(phone).getByRole('button', { name: '理想价格￥320.5' })
  const countRequestsInTab = async (tab: string) => {
    for (const name of ['未处理', tab]) await activePage(phone).getByRole('tab', { name }).click()
    // The rows of the previous tab stay visible until the new ones have loaded.
    await activePage(phone).getByRole('status', { name: '加载中' }).waitFor({ state: 'hidden' })
    await activePage(phone).getByText('理想价格').first().waitFor()
    return request.count()
  }
  await expect.poll(() => countRequestsInTab('已处理'), { interval: 1000 }).toBe(1)
  await tap(phone, '橘子汽水的更多操作')
  await phone.getByRole('button', { name: '同意' }).click()
  await phone.getByRole('button', { name: '我知道了' }).click()
  await activePage(phone).getByRole('tab', { name: '代购中' }).click()
  await request.click()
  await expect.poll(() => readAmountDue(phone)).toBe('￥346.14')
  await tap(phone, '不使用优惠券')
  await activePage(phone).getByText('免除券').click()
  await expect.poll(() => readAmountDue(phone)).toBe('￥320.50')

  const ordersBefore = await fetchOrders(phone, BUYER)
  await dropResponse(phone, '**/libraryPurchase/createOrder')
  await tap(phone, '立即付款')
  await phone.getByText('网络异常').waitFor()
  await tap(phone, '立即付款')
  await phone.frameLocator('iframe').getByText('320.50').waitFor()
  await tapInCashierFrame(phone, '支付')
  await tap(phone, '返回')
  await activePage(phone).getByText('支付成功').waitFor()
  const newOrders = (await fetchOrders(phone, BUYER)).filter(({ id }) => !ordersBefore.some((it) => it.id === id))
  expect(newOrders.map(({ payMoney }) => Number(payMoney))).toEqual([320.5])
  await tap(phone, '返回')
  await activePage(phone).getByRole('tab', { name: '已完成' }).click()
  await request.click()
  await activePage(phone).getByText(String(newOrders[0]!.id)).waitFor()
  expect(
    await activePage(phone)
      .getByRole('button', { name: /付款|取消/ })
      .count(),
  ).toBe(0)
})

test('cancelling a purchase on behalf after leaving the cashier also cancels its order', async () => {
  const phone = await openPhone('#/library/purchase/index', BUYER)
  await activePage(phone).getByRole('tab', { name: '代购中' }).click()
  await activePage(phone).getByRole('button', { name: '理想价格￥260' }).click()
  await tap(phone, '立即付款')
  await tapInCashierFrame(phone, '取消')
  await tap(phone, '返回')
  await dropResponse(phone, '**/libraryPurchase/update')
  await tap(phone, '取消代购')
  await phone.getByRole('button', { name: '仍要取消' }).click()
  await activePage(phone).getByText('已取消').waitFor()
  expect((await fetchOrders(phone, BUYER))[0]!.state).toBe(OrderState.cancelled)
})

test('the time left to pay for an order is correct in another time zone', async () => {
  const phone = await openPhone('', BUYER)
  const devTools = await phone.context().newCDPSession(phone)
  await devTools.send('Emulation.setTimezoneOverride', { timezoneId: 'Asia/Tokyo' })
  const unpaid = (await fetchOrders(phone, BUYER)).find(({ state }) => state === OrderState.unpaid)!
  await phone.goto(`/#/mine/orderDet/orderDet?id=${unpaid.id}`)
  await activePage(phone)
    .getByText(/会在\d\d分钟后自动取消/)
    .waitFor()
})
