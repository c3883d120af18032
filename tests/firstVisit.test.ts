import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { blockRequests, activePage, usePhone } from './support/browser'

const openPhone = usePhone()

async function readNames(phone: Page) {
  const rows = activePage(phone).locator('.rec .name')
  await rows.first().waitFor()
  return rows.allTextContents()
}

test('opens the filtered record list from the home tab, and narrows it by genre and year', async () => {
  const phone = await openPhone()
  await activePage(phone).locator('.van-swipe img').first().waitFor()
  await expect.poll(() => activePage(phone).locator('.tile').count()).toBe(4)

  await phone.getByRole('tab', { name: '粤语' }).click()
  await phone.getByRole('button', { name: '更多' }).click()
  await activePage(phone).getByRole('button', { name: '粤语' }).waitFor()
  const cantonese = await readNames(phone)

  await activePage(phone).getByRole('button', { name: '音乐类型' }).click()
  await phone.getByRole('button', { name: '爵士/Jazz' }).click()
  await expect.poll(() => readNames(phone)).not.toEqual(cantonese)
  const jazz = await readNames(phone)
  expect(cantonese).toEqual(expect.arrayContaining(jazz))

  const year = (await activePage(phone).locator('.rec .facts').first().textContent())!.match(/\d{4}/)![0]
  await activePage(phone).getByRole('button', { name: '发行时间' }).click()
  await activePage(phone)
    .getByRole('dialog')
    .getByRole('button', { name: `${year}年` })
    .click()
  await activePage(phone)
    .locator('.filters')
    .getByRole('button', { name: `${year}年` })
    .waitFor()
  await expect
    .poll(async () =>
      (await activePage(phone).locator('.rec .facts').allInnerTexts()).every((facts) => facts.includes(year)),
    )
    .toBe(true)
})

test('the list loads more rows without gaps or duplicates, and keeps its scroll position after going back', async () => {
  const phone = await openPhone('#/library/list/index')
  const rows = activePage(phone).locator('.rec')
  const scrollContainer = activePage(phone).locator('.scroll-box')
  const loadMore = async () => {
    await scrollContainer.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    return rows.count()
  }
  await expect.poll(loadMore).toBeGreaterThan(60)
  const links = await rows.evaluateAll((all) => all.map((it) => it.getAttribute('href')))
  expect(new Set(links).size).toBe(links.length)

  const row = rows.nth(40)
  await row.scrollIntoViewIfNeeded()
  const scrollTop = await scrollContainer.evaluate((it) => it.scrollTop)
  const name = (await row.locator('.name').textContent())!
  await row.click()
  await activePage(phone).locator('h1.title, h2.title').getByText(name.split('/')[0]!).first().waitFor()
  await phone.goBack()
  await row.waitFor()
  expect(await scrollContainer.evaluate((it) => it.scrollTop)).toBe(scrollTop)
})

test('a page shows an error when the server is unreachable, and loads after a retry without a reload', async () => {
  const phone = await openPhone()
  await activePage(phone).locator('.tile').first().waitFor()
  await phone.waitForLoadState('networkidle')
  const restoreConnection = await blockRequests(phone, /./)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await activePage(phone).getByText('加载失败').waitFor()
  expect(await phone.locator('.toast').count()).toBe(0)
  restoreConnection()
  await activePage(phone).getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('Varnolo').first().waitFor()
})
