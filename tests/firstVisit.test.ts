import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

/** The page in front; covered ones stay in the document. */
const front = (phone: Page) => phone.locator('.page:not(.covered)')
const names = (phone: Page) => front(phone).locator('.rec .name').allTextContents()

async function scrollToEnd(phone: Page) {
  const box = front(phone).locator('.scroll-box')
  for (let before = -1, rows = 0; rows !== before; before = rows, rows = await front(phone).locator('.rec').count()) {
    await box.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    await phone.waitForTimeout(400)
  }
}

test('from the home tab through the filtered list to a record and back', async () => {
  const phone = await openPhone()
  await front(phone).locator('.van-swipe img').first().waitFor()
  await expect.poll(() => front(phone).locator('.tile').count()).toBe(4)

  await phone.getByRole('tab', { name: '粤语' }).click()
  await phone.getByRole('button', { name: '更多' }).click()
  await front(phone).getByRole('button', { name: '粤语' }).waitFor()
  const cantonese = await names(phone)
  expect(cantonese.length).toBeGreaterThan(0)

  await front(phone).getByRole('button', { name: '音乐类型' }).click()
  await phone.getByRole('button', { name: '爵士/Jazz' }).click()
  await expect.poll(() => names(phone)).not.toEqual(cantonese)
  const jazz = await names(phone)
  expect(cantonese).toEqual(expect.arrayContaining(jazz))

  const year = (await front(phone).locator('.rec .facts').first().textContent())!.match(/\d{4}/)![0]
  await front(phone).getByRole('button', { name: '发行时间' }).click()
  await phone.locator('.van-picker-column__item', { hasText: year }).evaluate((it: HTMLElement) => it.click())
  await phone.getByRole('button', { name: '确认' }).click()
  await front(phone)
    .getByRole('button', { name: `${year}年` })
    .first()
    .waitFor()
  await expect
    .poll(async () =>
      (await front(phone).locator('.rec .facts').allInnerTexts()).every((facts) => facts.includes(year)),
    )
    .toBe(true)
})

test('the list grows without gaps or doubles, and coming back finds the same place', async () => {
  const phone = await openPhone('#/library/list/index')
  await front(phone).locator('.rec').first().waitFor()
  await scrollToEnd(phone)
  const all = await names(phone)
  expect(all.length).toBeGreaterThan(60)
  expect(
    new Set(
      await front(phone)
        .locator('.rec')
        .evaluateAll((rows) => rows.map((it) => it.getAttribute('href'))),
    ).size,
  ).toBe(all.length)

  const box = front(phone).locator('.scroll-box')
  const row = front(phone).locator('.rec').nth(40)
  await row.scrollIntoViewIfNeeded()
  const place = await box.evaluate((it) => it.scrollTop)
  const name = (await row.locator('.name').textContent())!
  await row.click()
  await front(phone).locator('h1.title, h2.title').getByText(name.split('/')[0]!).first().waitFor()
  await phone.goBack()
  await row.waitFor()
  expect(await box.evaluate((it) => it.scrollTop)).toBe(place)
})

test('without the server a page says so in its place and works again later, without a reload', async () => {
  const phone = await openPhone()
  await front(phone).locator('.tile').first().waitFor()
  await phone.waitForTimeout(500)
  await phone.route('**/*', (route) => route.abort())
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await front(phone).getByText('加载失败').waitFor()
  expect(await phone.locator('.notice').count()).toBe(0)
  await phone.unroute('**/*')
  await front(phone).getByRole('button', { name: '重试' }).click()
  await front(phone).getByText('Varnolo').first().waitFor()
})
