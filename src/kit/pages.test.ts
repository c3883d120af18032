import { beforeAll, beforeEach, expect, test } from 'vitest'
import { createApp, nextTick } from 'vue'
import { toast } from './toasts'
import {
  pageInjectionKey,
  activePage,
  goBack,
  linkTo,
  loadPageFiles,
  pagesAboveTab,
  openPage,
  mountedPages,
  redirectTab,
  reLaunchTo,
  switchTab,
  usePage,
} from './pages'
import { openApp } from '../../tests/support/app'

const HOME = 'pages/home/index'
const routes = () => pagesAboveTab.map((it) => it.route)

beforeAll(loadPageFiles)
beforeEach(() => reLaunchTo(HOME))

test('opens, replaces and closes pages on top of a tab; switching tabs closes them, but keeps the tab', () => {
  const homeTab = activePage.value
  openPage('pages/about/about')
  openPage('pages/logs/logs')
  openPage('pages/about/about')
  redirectTab('pages/web-view/web-view')
  expect(routes()).toEqual(['pages/about/about', 'pages/logs/logs', 'pages/web-view/web-view'])
  goBack(2)
  expect(routes()).toEqual(['pages/about/about'])
  switchTab('pages/mall/index')
  expect([routes(), activePage.value!.route]).toEqual([[], 'pages/mall/index'])
  switchTab(HOME)
  expect(activePage.value).toBe(homeTab)
})

test.each([
  ["a path that isn't in the page table", 'pages/index/index'],
  ['a tab, which only `switchTab` opens', 'pages/mall/index'],
])('openPage ignores %s, without a message', (_, path) => {
  openPage(path)
  expect([routes(), toast.value]).toEqual([[], undefined])
})

test('passes query values to the page unchanged, but never as HTML attributes', async () => {
  const title = 'R&B / C+ #1 "%20"'
  expect(new URLSearchParams(linkTo('a/b', { title }).split('?')[1]).get('title')).toBe(title)
  const { app } = await openApp('library/rankList/index', {
    title,
    innerHTML: '<b>x</b>',
    onclick: 'x()',
    ref: 'x',
  })
  expect(app.find('h2.title').text()).toBe(title)
  expect(app.html()).not.toMatch(/<b>x|onclick|innerhtml/i)
  expect(activePage.value!.exposed).toBeDefined()
})

test('keeps only the tab and the last 20 pages mounted', () => {
  for (let index = 0; index < 30; index++) openPage('pages/about/about')
  expect([pagesAboveTab.length, mountedPages.value.length]).toEqual([30, 1 + 20])
})

test('a covered page leaves only when the user has returned to it, and never closes another page', async () => {
  /** Returns what `usePage` returns to the components of the active page. */
  const useActivePage = () => createApp({}).provide(pageInjectionKey, activePage.value!).runWithContext(usePage)
  openPage('mine/set/index')
  const coveredPage = useActivePage()
  openPage('pages/about/about')
  coveredPage.leave()
  expect(routes()).toEqual(['mine/set/index', 'pages/about/about'])
  goBack()
  await nextTick()
  expect(routes()).toEqual([])

  openPage('mine/set/index')
  const closedPage = useActivePage()
  openPage('pages/about/about')
  closedPage.replace('pages/logs/logs')
  goBack(2)
  openPage('pages/about/about')
  await nextTick()
  expect(routes()).toEqual(['pages/about/about'])
})
