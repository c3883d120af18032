import { expect, test } from 'vitest'
import { openApp } from '../../tests/support/app'
import { addLayer } from './layers'
import { pagesAboveTab, openPage } from './pages'
import { ignoreSecondTaps } from './secondTaps'

test('a double tap on "返回" closes two pages or layers, but only one if the next page contains a form', async () => {
  const { app, rendered } = await openApp('pages/about/about')
  ignoreSecondTaps()
  async function openPages(...paths: Parameters<typeof openPage>[0][]) {
    for (const path of paths) openPage(path)
    await rendered()
  }
  async function countPagesAfterDoubleTap() {
    const tap = { detail: 1, clientX: 9, clientY: 9 }
    await app.find('.page:not(.covered) [aria-label="返回"]').trigger('click', tap)
    await app.find('.page:not(.covered) [aria-label="返回"]').trigger('click', tap)
    return pagesAboveTab.length
  }
  const PAGE_WITH_OWN_NAVIGATION_BAR = 'topics/home/home'
  await openPages('pages/about/about', 'pages/about/about', PAGE_WITH_OWN_NAVIGATION_BAR)
  expect(await countPagesAfterDoubleTap()).toBe(2)

  // A layer on a covered page must not affect the active page.
  addLayer(() => {}, pagesAboveTab[0])
  const closedLayers: string[] = []
  for (const name of ['bottom', 'middle', 'top']) addLayer(() => closedLayers.push(name))
  expect([await countPagesAfterDoubleTap(), closedLayers]).toEqual([2, ['top', 'middle']])
  // The second tap would close the page, which was already active before the first one.
  expect([await countPagesAfterDoubleTap(), closedLayers]).toEqual([2, ['top', 'middle', 'bottom']])

  await openPages('mine/feedback/feedback', 'pages/about/about')
  expect(await countPagesAfterDoubleTap()).toBe(3)
  const FORM_WITHOUT_INPUT_FIELDS = 'myPost/release/index'
  await openPages(FORM_WITHOUT_INPUT_FIELDS, 'pages/about/about')
  expect(await countPagesAfterDoubleTap()).toBe(4)
})
