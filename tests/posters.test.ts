import { expect, test } from 'vitest'
import type { UserInfo } from '../src/types/account'
import { OrderState } from '../src/types/order'
import { DeliveryMode } from '../src/types/shop'
import { activePage, usePhone } from './support/browser'
import { fetchOrders, tap } from './support/buyer'
import { savePosterAndReadLink } from './support/poster'

const [BUYER, STAFF] = ['13800000001', '13800000003']
const openPhone = usePhone()

test("scanning a product's poster opens the product, and stores the user who shared it as the visitor's referrer", async () => {
  const phone = await openPhone('#/product/detail/detail?id=1', BUYER)
  await activePage(phone).getByText('分享', { exact: true }).tap()
  await tap(phone, '生成海报')
  const visitor = await openPhone(await savePosterAndReadLink(phone, '保存图片'))
  await activePage(visitor).getByRole('heading', { name: '潮汐邮局' }).waitFor()
  const userInfo = await phone.evaluate(() => localStorage.getItem('prd_userInfo'))
  const referrerId = await visitor.evaluate(() => localStorage.getItem('prd_pidCode'))
  expect(JSON.parse(referrerId!)).toBe(String((JSON.parse(userInfo!) as UserInfo).id))
})

test("scanning the poster of a buyer's pickup code opens the store's management page with this code", async () => {
  const phone = await openPhone('', BUYER)
  const { id: orderId, code: pickupCode } = (await fetchOrders(phone, BUYER)).find(
    ({ mode, state }) => Number(mode) === DeliveryMode.pickup && state > OrderState.toShip,
  )!
  await phone.goto(`/#/mine/orderDet/orderDet?id=${orderId}`)
  await tap(phone, '查看提货码')
  const staffPhone = await openPhone(await savePosterAndReadLink(phone, '保存到相册'), STAFF)
  await staffPhone.frameLocator('iframe').getByText(pickupCode!).waitFor()
})
