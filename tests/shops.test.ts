import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readHash = (phone: Page) => phone.evaluate(() => decodeURIComponent(location.hash))

test('finds and remembers search terms with special characters, and leaves the results in one step back', async () => {
  const phone = await openPhone('#/pages/mall/index')
  const goods = activePage(phone).locator('.product')
  await activePage(phone).locator('a.search').click()
  for (const [searchText, productName] of [
    ['R&B', 'R&B'],
    ['100%', '100%纯棉唱片布'],
    ['#2', '唱臂配重块 #2（3.5g & 5g）'],
  ]) {
    await activePage(phone).getByRole('searchbox').fill(searchText!)
    await activePage(phone).getByRole('searchbox').press('Enter')
    await goods.filter({ hasText: productName }).first().waitFor()
    expect(await readHash(phone)).toBe(`#/product/list/list?searchTitle=${searchText}`)
    await activePage(phone).locator('button.search').click()
  }
  await expect.poll(() => activePage(phone).locator('.chips button').allInnerTexts()).toEqual(['#2', '100%', 'R&B'])
  await activePage(phone).getByRole('button', { name: '100%' }).click()
  await goods.filter({ hasText: '100%纯棉唱片布' }).waitFor()
  await phone.goBack()
  await expect.poll(() => readHash(phone)).toBe('#/pages/mall/index')
})

/** Image with three horizontal stripes, as Base64. */
const createStripes = (phone: Page) =>
  phone.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1500, height: 2280 })
    const pen = canvas.getContext('2d')!
    for (const [index, colour] of ['#f00', '#0f0', '#00f'].entries()) {
      pen.fillStyle = colour
      pen.fillRect(0, index * 760, 1500, 760)
    }
    return canvas.toDataURL('image/png').split(',')[1]!
  })

test("a seller crops a photo for the shop's cover, and visitors see it", async () => {
  const shop = '#/product/home/home?userId=301'
  const owner = await openPhone(shop, '13800000002')
  const cover = (phone: Page) => activePage(phone).locator('.top-pic img')
  const chooser = owner.waitForEvent('filechooser')
  await activePage(owner).getByRole('button', { name: '换封面' }).click()
  const buffer = Buffer.from(await createStripes(owner), 'base64')
  await (await chooser).setFiles({ name: 'stripes.png', mimeType: 'image/png', buffer })

  const picture = owner.locator('.frame img')
  await expect.poll(() => picture.evaluate((it: HTMLImageElement) => it.style.width)).toBe('100%')
  // `hover` waits until the sheet's animation has finished.
  await owner.locator('.frame').hover({ position: { x: 100, y: 10 } })
  const frame = (await owner.locator('.frame').boundingBox())!
  await owner.mouse.down()
  await owner.mouse.move(frame.x + 100, frame.y + 10 + frame.height * 2, { steps: 4 })
  await owner.mouse.up()
  await owner.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => cover(owner).getAttribute('src')).toContain('/uploads/')

  const visitor = await openPhone(shop, '13800000001')
  await expect.poll(() => cover(visitor).getAttribute('src')).toContain('/uploads/')
  const coverImage = await cover(visitor).evaluate(async (it: HTMLImageElement) => {
    await it.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: 3, height: 3 })
    const pen = canvas.getContext('2d')!
    pen.drawImage(it, 0, 0, 3, 3)
    return { size: [it.naturalWidth, it.naturalHeight], middle: Array.from(pen.getImageData(1, 1, 1, 1).data) }
  })
  expect(coverImage.size).toEqual([1500, 760])
  expect(coverImage.middle[0]).toBeGreaterThan(240)
  expect(coverImage.middle[1]).toBeLessThan(15)
  expect(await activePage(visitor).getByRole('button', { name: '换封面' }).count()).toBe(0)
})
