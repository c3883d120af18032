import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { blockRequests, activePage, usePhone } from './support/browser'

const openPhone = usePhone()

const ABOUT = /assets\/about/
const DIALOGS = /assets\/AppDialogs/
const THIS_PAGE = /:\d+\/$/

/** Responds like a captive portal, which returns its sign-in page for every request. */
const askToSignIn = (route: Route) => route.fulfill({ contentType: 'text/html', body: '<title>WLAN</title>请登录' })
const hang = () => {}

test.each([
  ['is lost', undefined],
  ['hangs', hang],
  ["is replaced by a hotspot's sign-in page", askToSignIn],
])('a page whose file %s loads after a retry', async (_, spoil) => {
  const phone = await openPhone()
  await phone.clock.install()
  const mend = await blockRequests(phone, new RegExp(`${ABOUT.source}|${THIS_PAGE.source}`), spoil)
  const asked = phone.waitForRequest(ABOUT)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await asked
  await phone.clock.runFor(15_000)
  await activePage(phone).getByText('加载失败').waitFor()
  mend()
  await activePage(phone).getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('服务热线').waitFor()
  // A failed download must not be reported as a new release.
  expect(await phone.getByRole('dialog').count()).toBe(0)
})

test.each([
  ['code', 'is lost', /varnolo.*js/, undefined],
  ['styles', 'are lost', /varnolo.*css/, undefined],
  ['styles', 'hang', /varnolo.*css/, hang],
  ['styles', "are replaced by a hotspot's sign-in page", /varnolo.*css/, askToSignIn],
])('the app loads after a retry if its %s %s at startup', async (_, __, file, spoil) => {
  // Start on a page outside the app, so that none of its files are cached.
  const phone = await openPhone('partner/links')
  await phone.clock.install()
  const mend = await blockRequests(phone, file, spoil)
  await phone.goto('/', { waitUntil: 'commit' })
  await phone.clock.runFor(20_000)
  await phone.getByText('加载失败').waitFor()
  mend()
  await phone.getByRole('button', { name: '重试' }).click()
  await activePage(phone).getByText('排行榜').waitFor()
})

test("a picture that fails to load doesn't replace the app with an error, whatever its host is called", async () => {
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

test('a confirmation dialog whose code failed to load opens when the connection is back', async () => {
  const phone = await openPhone('', '13900000060')
  const mend = await blockRequests(phone, DIALOGS)
  await phone.evaluate(() => (location.hash = '#/mine/set/index'))
  await activePage(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByText('加载中').waitFor()
  mend()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await activePage(phone).getByRole('button', { name: '退出登录' }).waitFor()
})

/**
 * Simulates a new release on the server that lacks some files of the running one. The new release is served on the
 * first page load after the app has detected it.
 */
async function release(phone: Page, gone: RegExp) {
  let isKnown = false
  await phone.route(gone, (route) => route.fulfill({ status: 404 }))
  await phone.route(THIS_PAGE, async (route) => {
    if (route.request().isNavigationRequest()) {
      if (isKnown) await phone.unrouteAll({ behavior: 'ignoreErrors' })
      return route.fallback()
    }
    isKnown = true
    const page = await (await route.fetch()).text()
    await route.fulfill({ contentType: 'text/html', body: page.replace(/varnolo-[\w-]+\.js/, 'varnolo-next.js') })
  })
}

test('a page whose file was replaced by a new release opens after the app has been updated', async () => {
  const phone = await openPhone()
  // The dialog component is prefetched when the app is idle.
  const fetched = () =>
    phone.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map((it) => it.name)
        .join(),
    )
  await expect.poll(fetched).toMatch(/AppDialogs.*js/)
  await release(phone, ABOUT)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await phone.getByRole('dialog', { name: '更新提示' }).getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByText('服务热线').waitFor()
})

test('the app restarts when a new release has removed the code of its dialogs', async () => {
  const phone = await openPhone('#/mine/set/index', '13900000060')
  await release(phone, DIALOGS)
  let starts = 0
  phone.on('domcontentloaded', () => starts++)
  await phone.reload()
  await expect.poll(() => starts).toBe(2)
  await activePage(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
})
