import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { front, usePhone } from './support/browser'
import { atCashier, giveAddress, tap } from './support/buyer'

const openPhone = usePhone()
const balance = (phone: Page) => front(phone).locator('.worth b').textContent()
const back = (phone: Page) => tap(phone, '返回')
const confirm = (phone: Page, name: string) => phone.getByRole('dialog').getByRole('button', { name }).click()

test('recharged with a bonus at the cashier and by a free amount in the payment sheet, then spent: the figures agree everywhere', async () => {
  const mobile = '13911140001'
  const phone = await openPhone('#/pages/user/user', mobile)
  await giveAddress(phone, mobile)
  await front(phone).getByRole('link', { name: /钱包/ }).click()
  await expect.poll(() => balance(phone)).toBe('0.00')

  await tap(phone, /充200元/)
  await tap(phone, '立即充值')
  await confirm(phone, '确定')
  await atCashier(phone, '支付')
  await back(phone)
  await phone.getByText('充值成功').waitFor()
  await expect.poll(() => balance(phone)).toBe('210.00')

  await front(phone).getByLabel('充值金额').fill('20.5')
  await tap(phone, '立即充值')
  await confirm(phone, '确定')
  await confirm(phone, '支付')
  await expect.poll(() => balance(phone)).toBe('230.50')

  await phone.evaluate(() => (location.hash = '#/product/detail/detail?id=53'))
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await tap(phone, /^余额/)
  await phone.getByText('账户余额 ￥230.50').waitFor()
  await confirm(phone, '确定')
  await tap(phone, '提交订单')
  await confirm(phone, '确定')
  await front(phone).getByText('支付成功').waitFor()

  await phone.evaluate(() => (location.hash = '#/wallet/detailed/detailed'))
  const column = (name: string) => front(phone).locator(`.ledger ${name}`).allTextContents()
  await expect.poll(() => column('.yen')).toEqual(['-49.90', '+20.50', '+210.00'])
  expect(await column('div:last-child .note')).toEqual(['余额：180.60', '余额：230.50', '赠送：10.00', '余额：210.00'])
  await phone.evaluate(() => (location.hash = '#/pages/user/user'))
  await expect.poll(() => front(phone).getByRole('link', { name: /钱包/ }).textContent()).toContain('180.60')
})
