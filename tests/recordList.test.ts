import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()

async function readRecordNames(phone: Page) {
  const rows = activePage(phone).locator('.rec .name')
  await rows.first().waitFor()
  return rows.allTextContents()
}

test('a visitor opens the Cantonese records from the home tab, and filters them by genre and year', async () => {
  const phone = await openPhone()
  await activePage(phone).locator('.van-swipe img').first().waitFor()
  await expect.poll(() => activePage(phone).locator('.tile').count()).toBe(4)

  await phone.getByRole('tab', { name: '粤语' }).click()
  await phone.getByRole('button', { name: '更多' }).click()
  await activePage(phone).getByRole('button', { name: '粤语' }).waitFor()
  const cantoneseNames = await readRecordNames(phone)

  await activePage(phone).getByRole('button', { name: '音乐类型' }).click()
  await phone.getByRole('button', { name: '爵士/Jazz' }).click()
  await expect.poll(() => readRecordNames(phone)).not.toEqual(cantoneseNames)
  const jazzNames = await readRecordNames(phone)
  expect(cantoneseNames).toEqual(expect.arrayContaining(jazzNames))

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

test('the record list loads more rows without duplicates, and keeps its scroll position when the user comes back', async () => {
  const phone = await openPhone('#/library/list/index')
  const rows = activePage(phone).locator('.rec')
  const scrollContainer = activePage(phone).locator('.scroll-box')
  const loadMore = async () => {
    await scrollContainer.evaluate((it) => it.scrollTo(0, it.scrollHeight))
    return rows.count()
  }
  await expect.poll(loadMore).toBeGreaterThan(60)
  const links = await rows.evaluateAll((elements) => elements.map((it) => it.getAttribute('href')))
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
