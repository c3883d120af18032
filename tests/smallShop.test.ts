import { expect, test } from 'vitest'
import type { ShopServiceFee } from '../src/types/distribution'
import { activePage, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
const [BUYER, SHOP_OWNER] = ['13800000001', '13800000005']

test("an order placed in a small shop goes to the parent store, and earns the small shop's owner a fee", async () => {
  const storeId = 1
  const phone = await openPhone(`#/mine/shop/shop?merchantId=${storeId}&shopId=12&isShare=true&userId=348`, BUYER)
  await activePage(phone).getByRole('link', { name: '盐与灯塔' }).click()
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()

  const [order] = await fetchOrders(phone, BUYER)
  expect(order!.merchantId).toBe(storeId)
  const feesPath = '/api/shopServiceFee/list?page=1&limit=12'
  const { list: fees } = await callApi<{ list: ShopServiceFee[] }>(phone, SHOP_OWNER, feesPath)
  expect(fees[0]).toMatchObject({ orderId: order!.id })
  expect(Number(fees[0]!.serviceShopMoney)).toBeGreaterThan(0)
})
