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

test("opens, replaces and closes pages as a stack; switching tabs closes all pages and keeps the tab's state", () => {
  const home = activePage.value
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
  expect(activePage.value).toBe(home)
})

test.each([
  ["a path that isn't in the page table", 'pages/index/index', undefined],
  ['a tab page, which only `switchTab` opens', 'pages/mall/index', undefined],
])('openPage ignores %s', (_, path, message) => {
  openPage(path)
  expect([routes(), toast.value?.message]).toEqual([[], message])
})

test("passes query values unchanged, and ignores query parameters that the page doesn't declare", async () => {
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

test('keeps only the last 20 opened pages in the document', () => {
  for (let step = 0; step < 30; step++) openPage('pages/about/about')
  expect([pagesAboveTab.length, mountedPages.value.length]).toEqual([30, 21])
})

test('a covered page that closes or replaces itself waits until the user returns to it, and never closes another page', async () => {
  const usePageOutsideComponent = () =>
    createApp({}).provide(pageInjectionKey, activePage.value!).runWithContext(usePage)
  openPage('mine/set/index')
  const submittedPage = usePageOutsideComponent()
  openPage('pages/about/about')
  submittedPage.leave()
  expect(routes()).toEqual(['mine/set/index', 'pages/about/about'])
  goBack()
  await nextTick()
  expect(routes()).toEqual([])

  openPage('mine/set/index')
  const closedPage = usePageOutsideComponent()
  openPage('pages/about/about')
  closedPage.replace('pages/logs/logs')
  goBack(2)
  openPage('pages/about/about')
  await nextTick()
  expect(routes()).toEqual(['pages/about/about'])
})
