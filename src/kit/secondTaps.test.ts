import { expect, test } from 'vitest'
import { openApp } from '../../tests/support/app'
import { addLayer } from './layers'
import { pagesAboveTab, openPage } from './pages'
import { ignoreSecondTaps } from './secondTaps'

test('repeated taps on "返回" close several layers and pages, but never leave a form', async () => {
  const { app, rendered } = await openApp('pages/about/about')
  ignoreSecondTaps()
  // The last one draws its own navigation bar.
  for (const path of ['pages/about/about', 'pages/about/about', 'topics/home/home'] as const) openPage(path)
  await rendered()
  async function tapTwice() {
    for (const _ of 'xx')
      await app.find('.page:not(.covered) [aria-label="返回"]').trigger('click', { detail: 1, clientX: 9, clientY: 9 })
    return pagesAboveTab.length
  }
  expect(await tapTwice()).toBe(2)
  // An overlay on a page further down must not affect the active page.
  addLayer(() => {}, pagesAboveTab[0])
  const steps: number[] = []
  for (const step of [0, 1, 2]) addLayer(() => steps.push(step))
  expect([await tapTwice(), steps]).toEqual([2, [2, 1]])
  expect([await tapTwice(), steps]).toEqual([2, [2, 1, 0]])
  // Goes back to a form from a page opened on top of it. The second form is filled in through sheets and contains no
  // field itself.
  for (const [index, form] of (['mine/feedback/feedback', 'myPost/release/index'] as const).entries()) {
    for (const path of [form, 'pages/about/about'] as const) openPage(path)
    await rendered()
    expect(await tapTwice()).toBe(3 + index)
  }
})
