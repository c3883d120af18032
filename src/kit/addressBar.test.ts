import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { syncBrowserHistory } from './addressBar'
import { loadPageFiles, openedPages, openPage, switchTab } from './pages'

/**
 * Simulates a browser's history: steps are asynchronous, never leave the app, and only the last 50 entries are kept.
 */
function browserHistory() {
  let entries: unknown[] = [null]
  let at = 0
  return {
    get state() {
      return entries[at]
    },
    get length() {
      return entries.length
    },
    pushState(state: unknown) {
      entries = [...entries.slice(0, at + 1), state].slice(-50)
      at = entries.length - 1
    },
    replaceState(state: unknown) {
      entries[at] = state
    },
    go(steps: number) {
      if (!(at + steps in entries)) return
      setTimeout(() => {
        at += steps
        dispatchEvent(new PopStateEvent('popstate', { state: entries[at] }))
      })
    },
  }
}

test('each back press closes one page, even beyond 50 history entries; switching tabs closes all pages', async () => {
  await loadPageFiles()
  vi.useFakeTimers()
  const history = browserHistory()
  vi.stubGlobal('history', history)
  const settled = async () => {
    await vi.runAllTimersAsync()
    await flushPromises()
  }
  const press = async () => {
    history.go(-1)
    await settled()
    return openedPages.length
  }
  const walk = async (length: number) => {
    for (let step = 0; step < length; step++) {
      openPage('pages/about/about')
      await flushPromises()
    }
  }
  syncBrowserHistory()
  await walk(60)
  expect([await press(), await press()]).toEqual([59, 58])
  switchTab('pages/mall/index')
  await settled()
  await walk(2)
  expect([await press(), await press()]).toEqual([1, 0])
})
