import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, vi } from 'vitest'
import { createServer } from '../../server/app'
import App from '../../src/App.vue'
import { isRestarting, setOwner } from '../../src/kit/owner'
import {
  activePage,
  isImplemented,
  loadPageFiles,
  loadPageComponent,
  reLaunchTo,
  type Query,
} from '../../src/kit/pages'
import { setStorage } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { findControl } from './findControl'
import { rethrowComponentError } from './componentErrors'

// All tests in a file share one page stack. If the app of an earlier test stayed mounted, it would keep rendering pages
// and sending requests.
enableAutoUnmount(afterEach)

export interface SentRequest {
  method: string
  path: string
  /** Query parameters and body, merged. */
  fields: Record<string, string>
  headers: Record<string, string>
}

function parseRequest(url: string, init: RequestInit = {}): SentRequest {
  const { pathname, searchParams } = new URL(url, 'http://app')
  const body = typeof init.body === 'string' ? init.body : ''
  const bodyFields = body.startsWith('{')
    ? (JSON.parse(body) as Record<string, string>)
    : Object.fromEntries(new URLSearchParams(body))
  return {
    method: init.method ?? 'GET',
    path: pathname,
    fields: { ...Object.fromEntries(searchParams), ...bodyFields },
    headers: init.headers as Record<string, string>,
  }
}

/**
 * Resets local storage and connects the app to a new stand-in server in the same process. To simulate network failures
 * and other responses, change the returned `network`:
 * - `isDown`: all requests fail.
 * - `droppedPath`: requests to this path (or 'all') reach the server, but the response is dropped.
 * - `responses`: responses by path that replace those of the server: data, a promise of it, or a `Response`.
 */
export function connect() {
  localStorage.clear()
  // Forget the user of the previous test; otherwise the app would restart when another user signs in.
  setOwner()
  isRestarting.value = false
  const server = createServer()
  const sentRequests: SentRequest[] = []
  const network = {
    isDown: false,
    droppedPath: undefined as string | undefined,
    responses: {} as Record<string, unknown>,
  }
  const requestsInFlight = new Set<symbol>()
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    sentRequests.push(parseRequest(url, init))
    const request = Symbol(url)
    requestsInFlight.add(request)
    try {
      if (network.isDown) throw new TypeError('no connection')
      const { path } = sentRequests.at(-1)!
      if (path in network.responses) {
        const data = await network.responses[path]
        return data instanceof Response ? data.clone() : Response.json({ code: 0, msg: '', data })
      }
      const response = await server.request(url, init)
      if (network.droppedPath === 'all' || network.droppedPath === path) throw new TypeError('the response was dropped')
      return response
    } finally {
      requestsInFlight.delete(request)
    }
  })
  /** Waits until no request and no dynamic import is pending. Rethrows errors thrown by components. */
  async function settled() {
    do {
      await flushPromises()
      await vi.dynamicImportSettled()
    } while (requestsInFlight.size > 0)
    await flushPromises()
    rethrowComponentError()
  }
  return {
    server,
    sentRequests,
    network,
    settled,
    requestsTo: (path: string) => sentRequests.filter((it) => it.path === path),
  }
}

/** Signs in by writing the same storage entries as the sign-in page. */
export function signInUser(mobile = '13800000001', user: Partial<UserInfo> = {}) {
  setStorage('AUTH_TOKEN', `user-${mobile}`)
  const userInfo = { id: 1, token: `user-${mobile}`, mobile, nickName: '测试乐迷', ...user }
  setStorage('userInfo', userInfo)
  setStorage('lastUser', userInfo.id)
}

/** Mounts the whole app with a new connection, and opens a page. */
export async function openApp(path: string, query?: Query) {
  const connection = connect()
  return { ...connection, ...(await openAppWith(connection, path, query)) }
}

/** Like `openApp`, but uses an existing connection, for tests that sign in or prepare responses first. */
export async function openAppWith(connection: ReturnType<typeof connect>, path: string, query?: Query) {
  await loadPageFiles()
  reLaunchTo(path, query)
  const app = mount(App, { attachTo: document.body })
  if (!isImplemented(path)) throw new Error(`There is no page ${path} yet.`)
  const findActivePage = () => app.find('.page:not(.covered)')
  /** Like `settled`, but also fails if the code of the active page can't be loaded. */
  async function rendered() {
    await connection.settled()
    const page = activePage.value
    const isMounted = Boolean(page?.exposed)
    if (!page || isMounted || !isImplemented(page.route)) return
    // The code of the page failed to load. Load it again to throw the error that caused this.
    await loadPageComponent(page.route)
    await connection.settled()
  }
  await rendered()
  const readText = () => findActivePage().text()
  /** Taps the control with this text or label on the active page, or in a part of it. Doesn't wait for the result. */
  const tap = (name: string | RegExp, areaSelector?: string) =>
    findControl(areaSelector ? findActivePage().find(areaSelector) : findActivePage(), name).trigger('click')
  /** Taps a control like `tap`, and waits until no request is pending. */
  async function press(name: string | RegExp, areaSelector?: string) {
    await tap(name, areaSelector)
    await rendered()
  }
  return { app, readText, tap, press, rendered }
}
