import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { cutLine, front, usePhone } from './support/browser'

const openPhone = usePhone()

const ABOUT = /assets\/about/
const DIALOGS = /assets\/AppDialogs/
const THIS_PAGE = /:\d+\/$/

/** How hotspots and gateways answer whatever is asked for. */
const askToSignIn = (route: Route) => route.fulfill({ contentType: 'text/html', body: '<title>WLAN</title>请登录' })
const hang = () => {}

test.each([
  ['is lost', undefined],
  ['hangs', hang],
  ['is a web page of a hotspot', askToSignIn],
])('a page whose file %s comes with the next try', async (_, spoil) => {
  const phone = await openPhone()
  await phone.clock.install()
  const mend = await cutLine(phone, new RegExp(`${ABOUT.source}|${THIS_PAGE.source}`), spoil)
  const asked = phone.waitForRequest(ABOUT)
  await phone.evaluate(() => (location.hash = '#/pages/about/about'))
  await asked
  await phone.clock.runFor(15_000)
  await front(phone).getByText('加载失败').waitFor()
  mend()
  await front(phone).getByRole('button', { name: '重试' }).click()
  await front(phone).getByText('服务热线').waitFor()
  // None of that is a new release.
  expect(await phone.getByRole('dialog').count()).toBe(0)
})

test.each([
  ['code', 'is lost', /varnolo.*js/, undefined],
  ['styles', 'are lost', /varnolo.*css/, undefined],
  ['styles', 'hang', /varnolo.*css/, hang],
  ['styles', 'are a web page of a hotspot', /varnolo.*css/, askToSignIn],
])('the app whose %s %s at its start comes with the next try', async (_, __, file, spoil) => {
  // The browser has nothing of the app yet.
  const phone = await openPhone('partner/links')
  await phone.clock.install()
  const mend = await cutLine(phone, file, spoil)
  await phone.goto('/', { waitUntil: 'commit' })
  await phone.clock.runFor(20_000)
  await phone.getByText('加载失败').waitFor()
  mend()
  await phone.getByRole('button', { name: '重试' }).click()
  await front(phone).getByText('排行榜').waitFor()
})

test('a picture that is lost takes nothing else away, whatever its host is called', async () => {
  const phone = await openPhone()
  await front(phone).getByText('排行榜').waitFor()
  await phone.route('https://varnolo-pictures.test/**', (route) => route.abort())
  await phone.evaluate(async () => {
    const picture = document.body.appendChild(new Image())
    picture.src = 'https://varnolo-pictures.test/1.jpg'
    await new Promise((resolve) => picture.addEventListener('error', resolve))
  })
  await front(phone).getByText('排行榜').waitFor()
})

test('a question that a lost line kept away comes once the line is back', async () => {
  const phone = await openPhone('', '13900000060')
  const mend = await cutLine(phone, DIALOGS)
  await phone.evaluate(() => (location.hash = '#/mine/set/index'))
  await front(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByText('加载中').waitFor()
  mend()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await front(phone).getByRole('button', { name: '退出登录' }).waitFor()
})

/**
 * The server has another release, without some files of the one that runs. It comes with the next start after the app has
 * heard of it.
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

test('a page whose file a new release has replaced comes with that release', async () => {
  const phone = await openPhone()
  // What asks questions is fetched once the app has come to rest.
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
  await front(phone).getByText('服务热线').waitFor()
})

test('where a new release has taken away the questions themselves, the app starts anew', async () => {
  const phone = await openPhone('#/mine/set/index', '13900000060')
  await release(phone, DIALOGS)
  let starts = 0
  phone.on('domcontentloaded', () => starts++)
  await phone.reload()
  await expect.poll(() => starts).toBe(2)
  await front(phone).getByRole('button', { name: '退出登录' }).click()
  await phone.getByRole('dialog').getByRole('button', { name: '取消' }).click()
})
