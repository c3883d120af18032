import { expect, test } from 'vitest'
import { openApp } from '../../tests/support/app'
import { addLayer } from './layers'
import { openedPages, openPage } from './pages'
import { ignoreSecondTaps } from './secondTaps'

test('several taps on "返回" lead back several steps and pages, but not out of a form', async () => {
  const { app, drawn } = await openApp('pages/about/about')
  ignoreSecondTaps()
  // The last one draws its own arrow.
  for (const path of ['pages/about/about', 'pages/about/about', 'topics/home/home'] as const) openPage(path)
  await drawn()
  async function tapTwice() {
    for (const _ of 'xx')
      await app.find('.page:not(.covered) [aria-label="返回"]').trigger('click', { detail: 1, clientX: 9, clientY: 9 })
    return openedPages.length
  }
  expect(await tapTwice()).toBe(2)
  // What lies over a page further down says nothing of the one in front.
  addLayer(() => {}, openedPages[0])
  const steps: number[] = []
  for (const step of [0, 1, 2]) addLayer(() => steps.push(step))
  expect([await tapTwice(), steps]).toEqual([2, [2, 1]])
  expect([await tapTwice(), steps]).toEqual([2, [2, 1, 0]])
  // From a page on which something is chosen for a form. The second is written in its sheets, and has no field itself.
  for (const [index, form] of (['mine/feedback/feedback', 'myPost/release/index'] as const).entries()) {
    for (const path of [form, 'pages/about/about'] as const) openPage(path)
    await drawn()
    expect(await tapTwice()).toBe(3 + index)
  }
})
