import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, dropResponses, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, saveAddress, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()

/** Opens the checkout with one product, as a new buyer. */
async function openCheckout(mobile: string): Promise<Page> {
  const phone = await openPhone('', mobile)
  await saveAddress(phone, mobile)
  const cartLineIds = await callApi<string>(phone, mobile, '/api/purchase/direct/buy', {
    productId: '53',
    quantity: '1',
  })
  await phone.evaluate((ids) => (location.hash = `#/product/subOrder/subOrder?ids=${ids}`), cartLineIds)
  await activePage(phone).getByText('￥49.90').waitFor()
  return phone
}

test('a payment is confirmed even if the requests for its result fail for ten seconds', async () => {
  const phone = await openCheckout('13911120001')
  await submitOrder(phone)
  await tapInCashierFrame(phone, '支付')
  await phone.getByRole('heading', { name: '支付成功' }).waitFor()
  await phone.route('**/api/order/check', (route) => route.abort())
  const failingSince = Date.now()
  await tap(phone, '返回')
  await activePage(phone).getByText('正在确认支付结果').waitFor()
  expect(await activePage(phone).locator('.actions button').allInnerTexts()).toEqual(['查看订单', '尚未付款，继续支付'])
  await phone.waitForTimeout(failingSince + 10_000 - Date.now())
  await phone.unroute('**/api/order/check')
  await activePage(phone).getByText('支付成功').waitFor()
})

test('an order whose response was dropped can be found in the order list, and is created and paid once', async () => {
  const mobile = '13911120002'
  const phone = await openCheckout(mobile)
  await dropResponses(phone, '**/api/order/saveForVk')
  await submitOrder(phone)
  await phone.getByRole('dialog').getByRole('button', { name: '查看订单' }).click()
  await tap(phone, '立即付款')
  await tapInCashierFrame(phone, '支付')
  await phone.getByRole('heading', { name: '支付成功' }).waitFor()
  await tap(phone, '返回')
  await activePage(phone).getByText('支付成功').waitFor()

  // Going back leads to the checkout page, whose goods have been ordered.
  await tap(phone, '返回')
  await activePage(phone).getByText('商品已下单').waitFor()
  expect((await fetchOrders(phone, mobile)).map((it) => Number(it.payMoney))).toEqual([49.9])
})
