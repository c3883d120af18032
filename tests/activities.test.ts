import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { ActivityProduct } from '../src/types/activities'
import { activePage, usePhone } from './support/browser'
import { tapInCashierFrame, fetchOrders, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
/** Member whose regular price is lower than the flash sale price. The flash sale price applies to them as well. */
const MEMBER = '13800000001'
const SALE_PRICE = '￥299.00'
const FLASH_SALE = 'activity/seckillDetails/seckillDetails?acid=202&id=2'

const twoDigits = (value: number) => String(value).padStart(2, '0')
const formatTimestamp = (time: Date) =>
  `${time.getFullYear()}-${twoDigits(time.getMonth() + 1)}-${twoDigits(time.getDate())} ${[time.getHours(), time.getMinutes(), time.getSeconds()].map(twoDigits).join(':')}`

/** Changes the response so that the sale starts about 8 s after the first request. */
async function delaySaleStart(phone: Page) {
  let start: Date | undefined
  await phone.route('**/api/activity/detail?*', async (route) => {
    start ??= new Date(Math.ceil(Date.now() / 1000) * 1000 + 8000)
    const response = await route.fetch()
    const envelope = (await response.json()) as { data: ActivityProduct }
    const data = { ...envelope.data, start: new Date() >= start, startTime: formatTimestamp(start) }
    await route.fulfill({ response, json: { ...envelope, data } })
  })
}

test('a flash sale can be bought from its start time on, at the same price on every page, also by members', async () => {
  const phone = await openPhone('#/activity/seckill/seckill', MEMBER)
  const row = activePage(phone).locator('article', { hasText: 'Songs for an Empty' })
  await row.getByText(SALE_PRICE).waitFor()
  await delaySaleStart(phone)
  await row.click()
  await activePage(phone).getByRole('button', { name: '预约提醒' }).waitFor()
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
  expect([order!.money, order!.orderType, order!.products![0]!.salePrice]).toEqual([299, 3, 299])
})

test('the countdown shows the correct time left after the phone was asleep', async () => {
  const phone = await openPhone()
  await phone.clock.install()
  await phone.goto(`/#/${FLASH_SALE}`)
  const readCountdown = async () => {
    const [days, ...clock] = (await activePage(phone).locator('.countdown b').allInnerTexts()).map(Number)
    return clock.reduce((sum, it) => sum * 60 + it, 0) + days! * 86_400
  }
  await activePage(phone).locator('.countdown').waitFor()
  const [secondsBefore, startedAt] = [await readCountdown(), Date.now()]
  await phone.clock.fastForward('10:00')
  const secondsPassed = secondsBefore - (await readCountdown()) - (Date.now() - startedAt) / 1000
  expect(Math.abs(secondsPassed - 600)).toBeLessThan(3)
})
