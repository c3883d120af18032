import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { front, usePhone } from './support/browser'

const openPhone = usePhone()
const place = (phone: Page) =>
  front(phone)
    .locator('.scroll-box')
    .evaluate((it) => it.scrollTop)

/** Opens another artist from within the page in front, and tells where that page was left. */
async function follow(phone: Page, artist: Locator): Promise<number> {
  await artist.scrollIntoViewIfNeeded()
  const left = await place(phone)
  const name = (await artist.locator('b').textContent())!
  await artist.tap()
  await front(phone).locator('h2.title', { hasText: name }).waitFor()
  return left
}

test('from the record tab to an artist, to a linked one, and back twice: each page is where it was left', async () => {
  const phone = await openPhone('#/pages/library/index')
  await follow(phone, front(phone).locator('.artist').first())
  const left = await follow(phone, front(phone).locator('.linked .artist').nth(1))
  expect(left).toBeGreaterThan(300)
  const deeper = await follow(phone, front(phone).locator('.linked .artist').first())
  expect(deeper).toBeGreaterThan(300)

  for (const before of [deeper, left]) {
    await phone.goBack()
    await expect.poll(() => place(phone)).toBe(before)
  }
  await phone.goBack()
  await front(phone).getByRole('heading', { name: '唱片库' }).waitFor()
})
