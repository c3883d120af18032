import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { ProductDetail } from '../src/types/shop'
import { formatDate } from '../src/utils/dates'
import { activePage, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, saveAddress, submitOrder, tap } from './support/buyer'

const openPhone = usePhone()
const readBalance = (phone: Page) => activePage(phone).locator('.main-number b').textContent()
const tapInDialog = (phone: Page, name: string) => phone.getByRole('dialog').getByRole('button', { name }).click()

test('after two recharges and a purchase, the wallet, its history and the user tab show the correct balance', async () => {
  const mobile = '13911140001'
  const phone = await openPhone('#/pages/user/user', mobile)
  await saveAddress(phone, mobile)
  await activePage(phone).getByRole('link', { name: /钱包/ }).click()
  await expect.poll(() => readBalance(phone)).toBe('0.00')

  await tap(phone, /充200元/)
  await tap(phone, '立即充值')
  await tapInDialog(phone, '确定')
  await tapInCashierFrame(phone, '支付')
  await tap(phone, '返回')
  await phone.getByText('充值成功').waitFor()
  // Includes a bonus of ￥10.
  await expect.poll(() => readBalance(phone)).toBe('210.00')

  await activePage(phone).getByLabel('充值金额').fill('20.5')
  await tap(phone, '立即充值')
  await tapInDialog(phone, '确定')
  await tapInDialog(phone, '支付')
  await expect.poll(() => readBalance(phone)).toBe('230.50')

  await phone.evaluate(() => (location.hash = '#/product/detail/detail?id=53'))
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await tap(phone, /^余额/)
  await phone.getByText('账户余额 ￥230.50').waitFor()
  await tapInDialog(phone, '确定')
  await submitOrder(phone)
  await tapInDialog(phone, '确定')
  await activePage(phone).getByText('支付成功').waitFor()

  await phone.evaluate(() => (location.hash = '#/wallet/detailed/detailed'))
  const readColumn = (selector: string) => activePage(phone).locator(`.ledger ${selector}`).allTextContents()
  await expect.poll(() => readColumn('.yen')).toEqual(['-49.90', '+20.50', '+210.00'])
  expect(await readColumn('div:last-child .note')).toEqual([
    '余额：180.60',
    '余额：230.50',
    '赠送：10.00',
    '余额：210.00',
  ])
  await phone.evaluate(() => (location.hash = '#/pages/user/user'))
  await expect.poll(() => activePage(phone).getByRole('link', { name: /钱包/ }).textContent()).toContain('180.60')
})

test('a user who taps twice and reloads the page pays for one membership, which lowers the prices', async () => {
  const mobile = '13911140002'
  const phone = await openPhone('#/product/detail/detail?id=2', mobile)
  const button = (name: string) => activePage(phone).getByRole('button', { name })
  const fetchPrice = async () => (await callApi<ProductDetail>(phone, mobile, '/api/product/detail?id=2')).actualPrice
  const regularPrice = await fetchPrice()
  await activePage(phone)
    .getByRole('link', { name: /会员价/ })
    .click()
  await button('立即开通').click()
  await activePage(phone).getByRole('tab', { name: '金针会员' }).click()
  await button('365天').click()
  await button('立即支付198元').dblclick()

  await phone.getByText('这是模拟的支付窗口').waitFor()
  await phone.reload()
  await activePage(phone).getByText('正在确认支付结果').waitFor()
  await button('尚未付款，继续支付').click()
  await tapInDialog(phone, '支付')
  await button('返回APP').click()

  await phone.evaluate(() => (location.hash = '#/mine/vip/vip'))
  const expiryDate = new Date()
  expiryDate.setDate(expiryDate.getDate() + 365)
  await activePage(phone).getByText(`${expiryDate.getFullYear()}-`).waitFor()
  expect(await activePage(phone).locator('.level').first().textContent()).toContain(`${formatDate(expiryDate)}到期`)
  expect(Number(await fetchPrice())).toBeLessThan(Number(regularPrice))
  await phone.evaluate(() => (location.hash = '#/product/detail/detail?id=2'))
  await activePage(phone)
    .getByRole('link', { name: /金针会员/ })
    .waitFor()
})
