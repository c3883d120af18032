import { expect, test } from 'vitest'
import { OrderState } from '../src/types/order'
import { DeliveryMode } from '../src/types/shop'
import { activePage, usePhone } from './support/browser'
import { fetchOrders, tap } from './support/buyer'
import { savePosterAndReadLink } from './support/scan'

const [BUYER, STAFF] = ['13800000001', '13800000003']
const openPhone = usePhone()

test("scanning a product's poster opens the product, and sets the user who shared it as referrer", async () => {
  const phone = await openPhone('#/product/detail/detail?id=1', BUYER)
  await activePage(phone).getByText('分享', { exact: true }).tap()
  await tap(phone, '生成海报')
  const visitor = await openPhone(await savePosterAndReadLink(phone, '保存图片'))
  await activePage(visitor).getByRole('heading', { name: '潮汐邮局' }).waitFor()
  const user = await phone.evaluate(() => localStorage.getItem('prd_userInfo'))
  const referrer = await visitor.evaluate(() => localStorage.getItem('prd_pidCode'))
  expect(user).toContain(`"id":${JSON.parse(referrer!)},`)
})

test("scanning the poster of a pickup code opens the store's page with that code", async () => {
  const phone = await openPhone('', BUYER)
  const { id, code } = (await fetchOrders(phone, BUYER)).find(
    ({ mode, state }) => Number(mode) === DeliveryMode.pickup && state > OrderState.toShip,
  )!
  await phone.goto(`/#/mine/orderDet/orderDet?id=${id}`)
  await tap(phone, '查看提货码')
  const staff = await openPhone(await savePosterAndReadLink(phone, '保存到相册'), STAFF)
  await staff.frameLocator('iframe').getByText(code!).waitFor()
})
