import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { WithdrawRecord } from '../src/types/withdrawal'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { callApi, tap } from './support/buyer'
import { uploadPhoto } from './support/photograph'

const openPhone = usePhone()
const PROMOTER = '13800000005'
const WITHDRAWAL_PAGE = '#/promote/withdrawal/index/index'
/** First row of the loaded list; the skeleton is excluded. */
const LATEST_ROW = '.ledger:not([aria-hidden]) li'
const ACCEPTED_MESSAGE = '您的提现申请已受理'

const field = (phone: Page, label: string) => activePage(phone).getByLabel(label)
const waitUntilFilled = (phone: Page, label: string) => expect.poll(() => field(phone, label).inputValue()).not.toBe('')
const waitForText = (phone: Page, text: string) => phone.getByText(text).waitFor()

async function withdraw(phone: Page, amount: string) {
  await field(phone, '提现金额').fill(amount)
  await activePage(phone).getByRole('button', { name: '提现', exact: true }).click()
}
const fetchAmounts = async (phone: Page) =>
  (await callApi<WithdrawRecord[]>(phone, PROMOTER, '/api/withdraw/list')).map((it) => Number(it.money))

const openPageUntil = (phone: Page, page: string, part: string, text: string) =>
  retryUntilVisible(
    () => visit(phone, `#/promote/withdrawal/${page}`),
    activePage(phone).locator(part).first().filter({ hasText: text }),
  )
/** Available amount, after checking that both pages show the same. */
async function readAvailableAmount(phone: Page): Promise<number> {
  const amounts = []
  for (const page of ['index/index', 'income/income']) {
    await visit(phone, `#/promote/withdrawal/${page}`)
    const figure = activePage(phone).locator('.main-number b')
    await figure.waitFor()
    amounts.push(parseFloat(await figure.innerText()))
  }
  expect(amounts[0]).toBe(amounts[1])
  return amounts[0]!
}

test('binds a card by photos; a rejected withdrawal returns the money, and the next one succeeds', async () => {
  const phone = await openPhone(WITHDRAWAL_PAGE, PROMOTER)
  await tap(phone, '尾号6402')
  await tap(phone, '更换银行卡')
  await Promise.all([
    waitForText(phone, '未能识别照片，请手动填写'),
    uploadPhoto(phone, '身份证人像面', 'unreadable.png'),
  ])
  expect(await field(phone, '姓名').inputValue()).toBe('')
  await uploadPhoto(phone, '身份证人像面')
  await waitUntilFilled(phone, '姓名')
  await uploadPhoto(phone, '身份证国徽面')
  await waitUntilFilled(phone, '有效期限')
  await tap(phone, '下一步')
  await uploadPhoto(phone, '储蓄银行卡正面照')
  await expect.poll(() => field(phone, '银行卡号').inputValue()).toMatch(/^(\d{4} ){3}\d{4}$/)
  const lastDigits = (await field(phone, '银行卡号').inputValue()).slice(-4)
  await tap(phone, '确定绑卡')
  await waitForText(phone, `尾号${lastDigits}`)
  await openPageUntil(phone, 'index/index', 'button:has-text("尾号")', '已绑定')
  expect(await phone.evaluate(() => JSON.stringify([localStorage, history.state, location.href]))).not.toContain(
    lastDigits,
  )

  const amountBefore = await readAvailableAmount(phone)
  await visit(phone, WITHDRAWAL_PAGE)
  await withdraw(phone, '20.44')
  await waitForText(phone, ACCEPTED_MESSAGE)
  await openPageUntil(phone, 'record/record', LATEST_ROW, '失败原因：收款银行退回')
  expect(await readAvailableAmount(phone)).toBe(amountBefore)
  const balanceAfter = (amountBefore - 20.44).toFixed(2)
  await activePage(phone).locator('.ledger li', { hasText: '-20.44' }).filter({ hasText: balanceAfter }).waitFor()

  await visit(phone, WITHDRAWAL_PAGE)
  await withdraw(phone, '20')
  await waitForText(phone, ACCEPTED_MESSAGE)
  await openPageUntil(phone, 'record/record', LATEST_ROW, '提取成功')
  expect(await readAvailableAmount(phone)).toBeCloseTo(amountBefore - 20)
})

test('a withdrawal interrupted by a dropped response or a reload is booked once and then confirmed', async () => {
  const phone = await openPhone(WITHDRAWAL_PAGE, PROMOTER)
  const amountsBefore = await fetchAmounts(phone)
  await phone.route('**/api/withdraw', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await withdraw(phone, '11')
  await activePage(phone).getByRole('button', { name: '提现', exact: true }).click({ force: true })
  await waitForText(phone, ACCEPTED_MESSAGE)
  await phone.waitForURL('**/#/pages/home/index')
  expect(await fetchAmounts(phone)).toEqual([11, ...amountsBefore])

  await phone.unroute('**/api/withdraw')
  // Delay the request until the page has been reloaded.
  let continueRequest = () => {}
  const pageReloaded = new Promise<void>((resolve) => (continueRequest = resolve))
  await phone.route('**/api/withdraw', async (route) => {
    await pageReloaded
    await route.fetch()
  })
  await visit(phone, WITHDRAWAL_PAGE)
  const withdrawalRequest = phone.waitForRequest('**/api/withdraw')
  await withdraw(phone, '11')
  await withdrawalRequest
  await phone.reload()
  await waitForText(phone, '正在确认 11.00 元的提现申请')
  continueRequest()
  await waitForText(phone, ACCEPTED_MESSAGE)
  expect(await fetchAmounts(phone)).toEqual([11, 11, ...amountsBefore])
})
