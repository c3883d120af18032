import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { WithdrawRecord } from '../src/types/withdrawal'
import { activePage, dropResponses, retryUntilVisible, usePhone, visit } from './support/browser'
import { callApi, tap } from './support/buyer'
import { uploadPhoto } from './support/uploadPhoto'

const openPhone = usePhone()
const DISTRIBUTOR = '13800000005'
const WITHDRAWAL_PAGE = '#/promote/withdrawal/index/index'
/** First row of the loaded list; the skeleton is excluded. */
const LATEST_ROW = '.ledger:not([aria-hidden]) li'
const ACCEPTED_MESSAGE = '您的提现申请已受理'
/** The stand-in server rejects withdrawals of amounts that end in 44 cents. */
const REJECTED_AMOUNT = 20.44

const field = (phone: Page, label: string) => activePage(phone).getByLabel(label)
const waitUntilFilled = (phone: Page, label: string) => expect.poll(() => field(phone, label).inputValue()).not.toBe('')
const waitForText = (phone: Page, text: string) => phone.getByText(text).waitFor()

async function withdraw(phone: Page, amount: string) {
  await field(phone, '提现金额').fill(amount)
  await activePage(phone).getByRole('button', { name: '提现', exact: true }).click()
}
/** Returns the amounts of all withdrawals, the latest first. */
const fetchWithdrawnAmounts = async (phone: Page) =>
  (await callApi<WithdrawRecord[]>(phone, DISTRIBUTOR, '/api/withdraw/list')).map((it) => Number(it.money))

/** Reloads a page of the withdrawal section until the first element that matches the selector contains the text. */
const reloadUntilText = (phone: Page, page: string, selector: string, text: string) =>
  retryUntilVisible(
    () => visit(phone, `#/promote/withdrawal/${page}`),
    activePage(phone).locator(selector).first().filter({ hasText: text }),
  )

/** Returns the amount that can be withdrawn. Checks that both pages that show it agree. */
async function readAvailableAmount(phone: Page): Promise<number> {
  const amounts = []
  for (const page of ['index/index', 'income/income']) {
    await visit(phone, `#/promote/withdrawal/${page}`)
    const amount = activePage(phone).locator('.main-number b')
    await amount.waitFor()
    amounts.push(parseFloat(await amount.innerText()))
  }
  expect(amounts[0]).toBe(amounts[1])
  return amounts[0]!
}

test('a user adds a bank card with photos and withdraws money, which is returned if the withdrawal is rejected', async () => {
  const phone = await openPhone(WITHDRAWAL_PAGE, DISTRIBUTOR)
  await tap(phone, '尾号6402')
  await tap(phone, '更换银行卡')
  // An unreadable photo leaves the fields empty.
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
  await reloadUntilText(phone, 'index/index', 'button:has-text("尾号")', '已绑定')
  // Nothing on the phone may contain the card number.
  const storedText = await phone.evaluate(() => JSON.stringify([localStorage, history.state, location.href]))
  expect(storedText).not.toContain(lastDigits)

  const amountBefore = await readAvailableAmount(phone)
  await visit(phone, WITHDRAWAL_PAGE)
  await withdraw(phone, String(REJECTED_AMOUNT))
  await waitForText(phone, ACCEPTED_MESSAGE)
  await reloadUntilText(phone, 'record/record', LATEST_ROW, '失败原因：收款银行退回')
  expect(await readAvailableAmount(phone)).toBe(amountBefore)
  // The rejected withdrawal stays in the list, with the balance that was left after it.
  const balanceAfter = (amountBefore - REJECTED_AMOUNT).toFixed(2)
  await activePage(phone)
    .locator('.ledger li', { hasText: `-${REJECTED_AMOUNT}` })
    .filter({ hasText: balanceAfter })
    .waitFor()

  await visit(phone, WITHDRAWAL_PAGE)
  await withdraw(phone, '20')
  await waitForText(phone, ACCEPTED_MESSAGE)
  await reloadUntilText(phone, 'record/record', LATEST_ROW, '提取成功')
  expect(await readAvailableAmount(phone)).toBeCloseTo(amountBefore - 20)
})

test('a withdrawal is made once and then confirmed, even if its response is dropped or the page is reloaded', async () => {
  const phone = await openPhone(WITHDRAWAL_PAGE, DISTRIBUTOR)
  const amountsBefore = await fetchWithdrawnAmounts(phone)
  await dropResponses(phone, '**/api/withdraw')
  await withdraw(phone, '11')
  // Tap again while the result is unknown.
  await activePage(phone).getByRole('button', { name: '提现', exact: true }).click({ force: true })
  await waitForText(phone, ACCEPTED_MESSAGE)
  await phone.waitForURL('**/#/pages/home/index')
  expect(await fetchWithdrawnAmounts(phone)).toEqual([11, ...amountsBefore])

  await phone.unroute('**/api/withdraw')
  // Hold back the next request until the page has been reloaded.
  let releaseRequest = () => {}
  const pageReloaded = new Promise<void>((resolve) => (releaseRequest = resolve))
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
  releaseRequest()
  await waitForText(phone, ACCEPTED_MESSAGE)
  expect(await fetchWithdrawnAmounts(phone)).toEqual([11, 11, ...amountsBefore])
})
