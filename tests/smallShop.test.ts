import { expect, test } from 'vitest'
import type { ShopServiceFee } from '../src/types/distribution'
import { activePage, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
const [BUYER, OWNER] = ['13800000001', '13800000005']

test("an order through a small shop belongs to its store, and earns the small shop's owner a fee", async () => {
  const phone = await openPhone('#/mine/shop/shop?merchantId=1&shopId=12&isShare=true&userId=348', BUYER)
  await activePage(phone).getByRole('link', { name: '盐与灯塔' }).click()
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()

  const [order] = await fetchOrders(phone, BUYER)
  expect(order!.merchantId).toBe(1)
  const { list } = await callApi<{ list: ShopServiceFee[] }>(phone, OWNER, '/api/shopServiceFee/list?page=1&limit=12')
  expect(list[0]).toMatchObject({ orderId: order!.id })
  expect(Number(list[0]!.serviceShopMoney)).toBeGreaterThan(0)
})
