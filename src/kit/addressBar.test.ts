import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { syncBrowserHistory } from './addressBar'
import { activePage, loadPageFiles, pagesAboveTab, openPage, switchTab } from './pages'

/** Simulates `window.history`: `go` is asynchronous, and only the last 50 entries are kept. */
function createBrowserHistory() {
  let entries: unknown[] = [null]
  let position = 0
  return {
    get state() {
      return entries[position]
    },
    get length() {
      return entries.length
    },
    pushState(state: unknown) {
      entries = [...entries.slice(0, position + 1), state].slice(-50)
      position = entries.length - 1
    },
    replaceState(state: unknown) {
      entries[position] = state
    },
    go(steps: number) {
      if (!(position + steps in entries)) return
      setTimeout(() => {
        position += steps
        dispatchEvent(new PopStateEvent('popstate', { state: entries[position] }))
      })
    },
  }
}

test('each back press closes one page, even with more open pages than the history can hold, and after switching tabs', async () => {
  await loadPageFiles()
  vi.useFakeTimers()
  const history = createBrowserHistory()
  vi.stubGlobal('history', history)
  const waitForHistory = async () => {
    await vi.runAllTimersAsync()
    await flushPromises()
  }
  const countPagesAfterBackPress = async () => {
    history.go(-1)
    await waitForHistory()
    return pagesAboveTab.length
  }
  const openPages = async (pageCount: number) => {
    for (let index = 0; index < pageCount; index++) {
      openPage('pages/about/about')
      await flushPromises()
    }
  }
  syncBrowserHistory()
  await openPages(60)
  expect([await countPagesAfterBackPress(), await countPagesAfterBackPress()]).toEqual([59, 58])
  switchTab('pages/mall/index')
  await waitForHistory()
  await openPages(2)
  expect([await countPagesAfterBackPress(), await countPagesAfterBackPress()]).toEqual([1, 0])
})

test('a link that replaces only the hash of the URL is not trusted, although Safari keeps the state of the previous page', async () => {
  await loadPageFiles()
  const pages = [{ link: '#/pages/home/index' }, { link: '#/pages/about/about' }]
  vi.stubGlobal('history', { state: { depth: 1, pages }, replaceState: vi.fn(), pushState: vi.fn() })
  vi.stubGlobal('location', { hash: '#/pages/web-view/web-view?url=https://example.com' })
  syncBrowserHistory()
  expect(activePage.value).toMatchObject({ route: 'pages/web-view/web-view', isFromLink: true })
})
