import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { blockRequests, activePage, usePhone } from './support/browser'

const openPhone = usePhone()

const ABOUT_PAGE_FILE = /assets\/about/
const DIALOGS_FILE = /assets\/AppDialogs/
const INDEX_HTML = /:\d+\/$/

/** Responds like a public Wi-Fi hotspot, which returns its sign-in page for every request. */
const respondWithSignInPage = (route: Route) =>
  route.fulfill({ contentType: 'text/html', body: '<title>WLAN</title>请登录' })
const neverRespond = () => {}

test('a page opened without a connection shows an error, and loads when the user retries', async () => {
  const phone = await openPhone()
  await activePage(phone).locator('.tile').first().waitFor()
  await phone.waitForLoadState('networkidle')
  await phone.context().setOffline(true)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await activePage(phone).getByText('加载失败').waitFor()
  // The page itself shows the error, so a toast would only repeat it.
  expect(await phone.locator('.toast').count()).toBe(0)
  await phone.context().setOffline(false)
  await activePage(phone).getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('Varnolo').first().waitFor()
})

test.each([
  ['is lost', undefined],
  ['hangs', neverRespond],
  ["is replaced by a hotspot's sign-in page", respondWithSignInPage],
])('a page whose file %s loads after a retry', async (_, respond) => {
  const phone = await openPhone()
  await phone.clock.install()
  const restoreConnection = await blockRequests(
    phone,
    new RegExp(`${ABOUT_PAGE_FILE.source}|${INDEX_HTML.source}`),
    respond,
  )
  const fileRequest = phone.waitForRequest(ABOUT_PAGE_FILE)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await fileRequest
  // After this time, the app stops waiting for the file.
  await phone.clock.runFor(15_000)
  await activePage(phone).getByText('加载失败').waitFor()
  restoreConnection()
  await activePage(phone).getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('服务热线').waitFor()
  // A failed download must not be reported as a new release.
  expect(await phone.getByRole('dialog').count()).toBe(0)
})

test("if a page's code is lost while its styles hang, a retry doesn't wait for the styles", async () => {
  const phone = await openPhone()
  // All pages need the styles in `pageParts`.
  const restoreConnection = await blockRequests(phone, /assets\/(about|pageParts)/, (route) => {
    if (!route.request().url().endsWith('.css')) return route.abort()
  })
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await activePage(phone).getByText('加载失败').waitFor()
  restoreConnection()
  await activePage(phone).getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('服务热线').waitFor({ timeout: 10_000 })
})

test.each([
  ['code', 'is lost', /varnolo.*js/, undefined],
  ['styles', 'are lost', /varnolo.*css/, undefined],
  ['styles', 'hang', /varnolo.*css/, neverRespond],
  ['styles', "are replaced by a hotspot's sign-in page", /varnolo.*css/, respondWithSignInPage],
])('the app loads after a retry if its %s %s at startup', async (_, __, urlPattern, respond) => {
  // Start on a page outside the app, so that none of its files are cached.
  const phone = await openPhone('partner/links')
  await phone.clock.install()
  const restoreConnection = await blockRequests(phone, urlPattern, respond)
  await phone.goto('/', { waitUntil: 'commit' })
  await phone.clock.runFor(20_000)
  await phone.getByText('加载失败').waitFor()
  restoreConnection()
  await phone.getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('排行榜').waitFor()
})

test("a picture that fails to load doesn't replace the app with an error, even if its URL resembles the app's files", async () => {
  const phone = await openPhone()
  await activePage(phone).getByText('排行榜').waitFor()
  await phone.route('https://varnolo-pictures.test/**', (route) => route.abort())
  await phone.evaluate(async () => {
    const picture = document.body.appendChild(new Image())
    picture.src = 'https://varnolo-pictures.test/1.jpg'
    await new Promise((resolve) => picture.addEventListener('error', resolve))
  })
  await activePage(phone).getByText('排行榜').waitFor()
})

test('a confirmation dialog whose code failed to load opens once the connection is restored', async () => {
  const phone = await openPhone('', '13900000060')
  const restoreConnection = await blockRequests(phone, DIALOGS_FILE)
  await phone.evaluate(() => (location.hash = '#/mine/set/index'))
  await activePage(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByText('加载中').waitFor()
  restoreConnection()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await activePage(phone).getByRole('button', { name: '退出登录' }).waitFor()
})

/**
 * Simulates a new release on the server, which no longer has some files of the release that is running on the phone.
 * All files exist again when the app reloads after it has detected the new release.
 */
async function simulateRelease(phone: Page, removedFiles: RegExp) {
  let hasAppDetectedRelease = false
  await phone.route(removedFiles, (route) => route.fulfill({ status: 404 }))
  await phone.route(INDEX_HTML, async (route) => {
    const isPageLoad = route.request().isNavigationRequest()
    if (isPageLoad) {
      if (hasAppDetectedRelease) await phone.unrouteAll({ behavior: 'ignoreErrors' })
      return route.fallback()
    }
    hasAppDetectedRelease = true
    // The app checks for a new release by comparing the name of its main script.
    const html = await (await route.fetch()).text()
    await route.fulfill({ contentType: 'text/html', body: html.replace(/varnolo-[\w-]+\.js/, 'varnolo-next.js') })
  })
}

test('a page whose file a new release has removed opens after the user has agreed to the update', async () => {
  const phone = await openPhone()
  const listLoadedFiles = () =>
    phone.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map((it) => it.name)
        .join(),
    )
  // Wait until the app has prefetched the code of its dialogs, which it needs to offer the update.
  await expect.poll(listLoadedFiles).toMatch(/AppDialogs.*js/)
  await simulateRelease(phone, ABOUT_PAGE_FILE)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await phone.getByRole('dialog', { name: '更新提示' }).getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByText('服务热线').waitFor()
})

test('the app restarts when a new release has removed the code of its dialogs', async () => {
  const phone = await openPhone('#/mine/set/index', '13900000060')
  await simulateRelease(phone, DIALOGS_FILE)
  let startCount = 0
  phone.on('domcontentloaded', () => startCount++)
  await phone.reload()
  // The app restarts by itself after the reload.
  await expect.poll(() => startCount).toBe(2)
  await activePage(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
})
