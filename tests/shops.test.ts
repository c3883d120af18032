import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const readHash = (phone: Page) => phone.evaluate(() => decodeURIComponent(location.hash))

test('users can search for terms with special characters, repeat a search from the history, and go back in one step', async () => {
  const phone = await openPhone('#/pages/mall/index')
  const results = activePage(phone).locator('.product')
  await activePage(phone).locator('a.search').click()
  for (const [searchText, productName] of [
    ['R&B', 'R&B'],
    ['100%', '100%纯棉唱片布'],
    ['#2', '唱臂配重块 #2（3.5g & 5g）'],
  ]) {
    await activePage(phone).getByRole('searchbox').fill(searchText!)
    await activePage(phone).getByRole('searchbox').press('Enter')
    await results.filter({ hasText: productName }).first().waitFor()
    expect(await readHash(phone)).toBe(`#/product/list/list?searchTitle=${searchText}`)
    await activePage(phone).locator('button.search').click()
  }
  // The search history, with the latest term first.
  await expect.poll(() => activePage(phone).locator('.chips button').allInnerTexts()).toEqual(['#2', '100%', 'R&B'])
  await activePage(phone).getByRole('button', { name: '100%' }).click()
  await results.filter({ hasText: '100%纯棉唱片布' }).waitFor()
  await phone.goBack()
  await expect.poll(() => readHash(phone)).toBe('#/pages/mall/index')
})

/** Creates an image with a red, a green and a blue stripe, from top to bottom. Returns it as Base64. */
const createStripedImage = (phone: Page) =>
  phone.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1500, height: 2280 })
    const context = canvas.getContext('2d')!
    for (const [index, colour] of ['#f00', '#0f0', '#00f'].entries()) {
      context.fillStyle = colour
      context.fillRect(0, index * 760, 1500, 760)
    }
    return canvas.toDataURL('image/png').split(',')[1]!
  })

test('a seller crops a photo for the cover of their shop, and visitors see the selected part', async () => {
  const shopLink = '#/product/home/home?userId=301'
  const sellerPhone = await openPhone(shopLink, '13800000002')
  const cover = (phone: Page) => activePage(phone).locator('.top-pic img')
  const chooser = sellerPhone.waitForEvent('filechooser')
  await activePage(sellerPhone).getByRole('button', { name: '换封面' }).click()
  const buffer = Buffer.from(await createStripedImage(sellerPhone), 'base64')
  await (await chooser).setFiles({ name: 'stripes.png', mimeType: 'image/png', buffer })

  const picture = sellerPhone.locator('.frame img')
  await expect.poll(() => picture.evaluate((it: HTMLImageElement) => it.style.width)).toBe('100%')
  // `hover` waits until the sheet's animation has finished.
  await sellerPhone.locator('.frame').hover({ position: { x: 100, y: 10 } })
  const frame = (await sellerPhone.locator('.frame').boundingBox())!
  // Drag the photo down until the frame contains its top, the red stripe.
  await sellerPhone.mouse.down()
  await sellerPhone.mouse.move(frame.x + 100, frame.y + 10 + frame.height * 2, { steps: 4 })
  await sellerPhone.mouse.up()
  await sellerPhone.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => cover(sellerPhone).getAttribute('src')).toContain('/uploads/')

  const visitorPhone = await openPhone(shopLink, '13800000001')
  await expect.poll(() => cover(visitorPhone).getAttribute('src')).toContain('/uploads/')
  const { size, centreColour } = await cover(visitorPhone).evaluate(async (it: HTMLImageElement) => {
    await it.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: 3, height: 3 })
    const context = canvas.getContext('2d')!
    context.drawImage(it, 0, 0, 3, 3)
    const [red = 0, green = 0] = context.getImageData(1, 1, 1, 1).data
    return { size: [it.naturalWidth, it.naturalHeight], centreColour: { red, green } }
  })
  expect(size).toEqual([1500, 760])
  expect(centreColour.red).toBeGreaterThan(240)
  expect(centreColour.green).toBeLessThan(15)
  expect(await activePage(visitorPhone).getByRole('button', { name: '换封面' }).count()).toBe(0)
})
