import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readScrollTop = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

/** Opens another artist from the active page and returns the scroll position of the page left behind. */
async function openArtist(phone: Page, artist: Locator): Promise<number> {
  await artist.scrollIntoViewIfNeeded()
  const scrollTop = await readScrollTop(phone)
  const name = (await artist.locator('b').textContent())!
  await artist.tap()
  await activePage(phone).locator('h2.title', { hasText: name }).waitFor()
  return scrollTop
}

test('going back through linked artists restores the scroll position of each page', async () => {
  const phone = await openPhone('#/pages/library/index')
  await openArtist(phone, activePage(phone).locator('.artist').first())
  const scrollTopOfFirst = await openArtist(phone, activePage(phone).locator('.linked .artist').nth(1))
  expect(scrollTopOfFirst).toBeGreaterThan(300)
  const scrollTopOfSecond = await openArtist(phone, activePage(phone).locator('.linked .artist').first())
  expect(scrollTopOfSecond).toBeGreaterThan(300)

  for (const scrollTop of [scrollTopOfSecond, scrollTopOfFirst]) {
    await phone.goBack()
    await expect.poll(() => readScrollTop(phone)).toBe(scrollTop)
  }
  await phone.goBack()
  await activePage(phone).getByRole('heading', { name: '唱片库' }).waitFor()
})
