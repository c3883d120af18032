import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { timeText } from '../server/time'
import type { ActivityProduct } from '../src/types/activities'
import { OrderType } from '../src/types/cart'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
/** Member whose regular price is lower than the sale price. During the sale, members pay the sale price as well. */
const MEMBER = '13800000001'
const SALE_PRICE = '￥299.00'
const FLASH_SALE = 'activity/seckillDetails/seckillDetails?acid=202&id=2'

/** Makes the flash sale start about 8 seconds after the app has first requested its data. */
async function delaySaleStart(phone: Page) {
  let startTime: Date | undefined
  await phone.route('**/api/activity/detail?*', async (route) => {
    startTime ??= new Date(Math.ceil(Date.now() / 1000) * 1000 + 8000)
    const response = await route.fetch()
    const envelope = (await response.json()) as { data: ActivityProduct }
    const data = { ...envelope.data, start: new Date() >= startTime, startTime: timeText(startTime) }
    await route.fulfill({ response, json: { ...envelope, data } })
  })
}

test('once a flash sale has started, a member can buy the product, and every page shows the sale price', async () => {
  const phone = await openPhone('#/activity/seckill/seckill', MEMBER)
  const saleRow = activePage(phone).locator('article', { hasText: 'Songs for an Empty' })
  await saleRow.getByText(SALE_PRICE).waitFor()
  await delaySaleStart(phone)
  await saleRow.click()
  await activePage(phone).getByRole('button', { name: '预约提醒' }).waitFor()
  // The button for buying appears when the sale starts.
  await tap(phone, '立即购买')
  const sheet = phone.locator('.van-popup')
  await sheet.getByText(SALE_PRICE).waitFor()
  await sheet.getByRole('button', { name: '立即购买' }).click()
  await activePage(phone).locator('.goods').getByText(SALE_PRICE).waitFor()
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  const [order] = await fetchOrders(phone, MEMBER)
  expect(order).toMatchObject({ money: 299, orderType: OrderType.flashSale, products: [{ salePrice: 299 }] })
})

test('the countdown shows the correct time left after the phone was asleep', async () => {
  const phone = await openPhone()
  await phone.clock.install()
  await phone.goto(`/#/${FLASH_SALE}`)
  const readSecondsLeft = async () => {
    const numbers = await activePage(phone).locator('.countdown b').allInnerTexts()
    const [days, hours, minutes, seconds] = numbers.map(Number) as [number, number, number, number]
    return ((days * 24 + hours) * 60 + minutes) * 60 + seconds
  }
  await activePage(phone).locator('.countdown').waitFor()
  const secondsBefore = await readSecondsLeft()
  const sleepStart = Date.now()
  // Pauses the app for ten minutes, as a sleeping phone does.
  await phone.clock.fastForward('10:00')
  const secondsAfter = await readSecondsLeft()
  const testSeconds = (Date.now() - sleepStart) / 1000
  expect(Math.abs(secondsBefore - secondsAfter - testSeconds - 600)).toBeLessThan(3)
})
