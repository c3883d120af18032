import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'
import { callApi } from './support/buyer'

const openPhone = usePhone()
const readTitle = (phone: Page) => activePage(phone).locator('.nav h1').innerText()
const readHash = (phone: Page) => phone.evaluate(() => location.hash)

test('going back, reloading a page and opening a link to it work as on any website', async () => {
  const phone = await openPhone('#/library/detail/index?id=1')
  await expect.poll(() => readTitle(phone)).toBe('唱片详情')
  await activePage(phone).getByRole('link', { name: /林雾/ }).first().click()
  await expect.poll(() => readTitle(phone)).toBe('艺术家详情')
  expect(await readHash(phone)).toMatch(/^#\/library\/artistDetail\/index\?id=\d+$/)

  await phone.goBack()
  await expect.poll(() => readTitle(phone)).toBe('唱片详情')
  // Going forward doesn't reopen the closed page: the app goes back again, which can abort the forward navigation.
  await phone.goForward().catch(() => {})
  await expect.poll(() => readHash(phone)).toBe('#/library/detail/index?id=1')

  await phone.reload()
  await expect.poll(() => readTitle(phone)).toBe('唱片详情')
  await phone.getByRole('button', { name: '返回' }).last().click()
  await expect.poll(() => readHash(phone)).toBe('#/pages/home/index')

  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await expect.poll(() => readTitle(phone)).toBe('关于我们')
  await phone.goBack()
  await activePage(phone).locator('.tab-bar').waitFor()
  await phone.goBack()
  expect(phone.url(), 'nothing is left to go back to').toBe('about:blank')
})

test('going back from a reloaded page leads to the tab in which the user has opened it, with up-to-date content', async () => {
  const mobile = '13911110003'
  const phone = await openPhone('#/pages/mall/index', mobile)
  await activePage(phone).locator('[href*="product/detail"]').first().click()
  await expect.poll(() => readTitle(phone)).toBe('商品详情')
  await phone.reload()
  await expect.poll(() => readTitle(phone)).toBe('商品详情')
  await phone.waitForLoadState('networkidle')
  await callApi(phone, mobile, '/api/purchase/cart', { productId: '53', merchantId: '1', quantity: '1' })
  await phone.getByRole('button', { name: '返回' }).last().click()
  await expect.poll(() => readHash(phone)).toBe('#/pages/mall/index')
  await activePage(phone).getByRole('link', { name: '购物车' }).getByText('1', { exact: true }).waitFor()
})

test('when the session has expired, going back from a reloaded page opens the sign-in page', async () => {
  const phone = await openPhone('#/pages/mall/index', '13800000001')
  await activePage(phone).locator('[href*="pages/search"]').click()
  await phone.reload()
  await phone.evaluate(() => localStorage.setItem('prd_AUTH_TOKEN', '"expired"'))
  await phone.goBack()
  await expect.poll(() => readHash(phone)).toBe('#/pages/applogin/index')
})

test("going back from a reloaded sign-in page leads to the order list, which doesn't open the sign-in page again", async () => {
  const phone = await openPhone('#/mine/order/order')
  await expect.poll(() => readHash(phone)).toBe('#/pages/applogin/index')
  await phone.reload()
  await phone.getByRole('button', { name: '返回' }).last().click()
  await phone.getByText('登录后即可查看').waitFor()
  expect(await readHash(phone)).toBe('#/mine/order/order')
})

test('a user who has signed out in another browser tab can go back without being asked to sign in again', async () => {
  const phone = await openPhone('#/mine/order/order', '13800000001', { lastUser: 1 })
  await activePage(phone).locator('[href*="orderDet"]').first().click()
  await expect.poll(() => readHash(phone)).toContain('orderDet')
  const otherTab = await phone.context().newPage()
  await otherTab.goto('/')
  await otherTab.evaluate(() =>
    ['userInfo', 'AUTH_TOKEN', 'lastUser'].forEach((key) => localStorage.removeItem(`prd_${key}`)),
  )
  await expect.poll(() => readHash(phone)).toBe('#/pages/applogin/index')
  for (const route of ['orderDet', 'mine/order/order']) {
    await activePage(phone).getByRole('button', { name: '返回' }).click()
    await expect.poll(() => readHash(phone)).toContain(route)
  }
  await activePage(phone).getByText('登录后即可查看').waitFor()
})

test('a visitor who has reloaded the sign-in page can go back to the record below it, and then to the tab', async () => {
  const phone = await openPhone('#/pages/library/index')
  await activePage(phone).locator('[href*="library/detail"]').first().click()
  await activePage(phone).getByRole('button', { name: '点赞' }).first().click()
  await expect.poll(() => readHash(phone)).toBe('#/pages/applogin/index')
  await phone.reload()
  for (const route of ['library/detail/index', 'pages/library/index']) {
    await activePage(phone).getByRole('button', { name: '返回' }).click()
    await expect.poll(() => readHash(phone)).toContain(route)
  }
})

test('going back closes the page opened from a sheet, then the sheet, and then the page below', async () => {
  const phone = await openPhone('#/library/detail/index?id=1')
  const sheet = phone.getByRole('dialog', { name: '创作人' })
  await phone.getByRole('button', { name: '作词' }).click()
  // iPhones go back two history entries if the last one was added long after the last tap. That must close only one page.
  for (const entryCount of [2, 1]) {
    await sheet.getByRole('link').first().click()
    await expect.poll(() => readTitle(phone)).toBe('艺术家详情')
    await phone.evaluate((count) => history.go(-count), entryCount)
    await sheet.waitFor()
  }
  await phone.goBack()
  await sheet.waitFor({ state: 'hidden' })
  expect(await readTitle(phone)).toBe('唱片详情')
  await phone.goBack()
  await expect.poll(() => readHash(phone)).toBe('#/pages/home/index')
})

test('going back from a form asks for confirmation and closes the form only if the user agrees', async () => {
  const phone = await openPhone('#/prescription/Consultation/index', '13800000001')
  for (const buttonName of ['取消', '确定']) {
    await expect.poll(() => readTitle(phone)).toBe('用药人信息填写')
    await phone.getByText('请如实填写').waitFor()
    await phone.goBack()
    await phone.getByText('确认返回？').waitFor()
    await phone.getByRole('button', { name: buttonName }).click()
  }
  await expect.poll(() => readHash(phone)).toBe('#/pages/home/index')
})

test('the picture viewer has a dark background, and closes when the user goes back', async () => {
  const phone = await openPhone('#/office/detail/detail?contentId=3')
  await phone.getByRole('button', { name: '查看图片 1' }).click()
  const viewer = phone.locator('.van-image-preview')
  await viewer.waitFor()
  // The dark background is an overlay behind the viewer, which itself must be transparent. This depends on the styles
  // that have loaded, so the viewer is the first overlay opened here.
  expect(await viewer.evaluate((it) => getComputedStyle(it).backgroundColor)).toBe('rgba(0, 0, 0, 0)')
  await phone.goBack()
  await viewer.waitFor({ state: 'hidden' })
  expect(await readTitle(phone)).toBe('详情')
})
