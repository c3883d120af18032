import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const place = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

/** Opens another artist from the active page and returns the scroll position of the page left behind. */
async function follow(phone: Page, artist: Locator): Promise<number> {
  await artist.scrollIntoViewIfNeeded()
  const left = await place(phone)
  const name = (await artist.locator('b').textContent())!
  await artist.tap()
  await activePage(phone).locator('h2.title', { hasText: name }).waitFor()
  return left
}

test('going back through linked artists restores the scroll position of each page', async () => {
  const phone = await openPhone('#/pages/library/index')
  await follow(phone, activePage(phone).locator('.artist').first())
  const left = await follow(phone, activePage(phone).locator('.linked .artist').nth(1))
  expect(left).toBeGreaterThan(300)
  const deeper = await follow(phone, activePage(phone).locator('.linked .artist').first())
  expect(deeper).toBeGreaterThan(300)

  for (const before of [deeper, left]) {
    await phone.goBack()
    await expect.poll(() => place(phone)).toBe(before)
  }
  await phone.goBack()
  await activePage(phone).getByRole('heading', { name: '唱片库' }).waitFor()
})
