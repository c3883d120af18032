import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readScrollTop = (phone: Page) =>
  activePage(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

/** Taps a link to an artist and returns the scroll position that the page with the link had. */
async function openArtist(phone: Page, artistLink: Locator): Promise<number> {
  await artistLink.scrollIntoViewIfNeeded()
  const scrollTop = await readScrollTop(phone)
  const name = (await artistLink.locator('b').textContent())!
  await artistLink.tap()
  await activePage(phone).locator('h2.title', { hasText: name }).waitFor()
  return scrollTop
}

test('going back through linked artists restores the scroll position of each page', async () => {
  const phone = await openPhone('#/pages/library/index')
  await openArtist(phone, activePage(phone).locator('.artist').first())
  const firstArtistScrollTop = await openArtist(phone, activePage(phone).locator('.linked .artist').nth(1))
  expect(firstArtistScrollTop).toBeGreaterThan(300)
  const secondArtistScrollTop = await openArtist(phone, activePage(phone).locator('.linked .artist').first())
  expect(secondArtistScrollTop).toBeGreaterThan(300)

  for (const scrollTop of [secondArtistScrollTop, firstArtistScrollTop]) {
    await phone.goBack()
    await expect.poll(() => readScrollTop(phone)).toBe(scrollTop)
  }
  await phone.goBack()
  await activePage(phone).getByRole('heading', { name: '唱片库' }).waitFor()
})
