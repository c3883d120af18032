import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, vi } from 'vitest'
import { createServer } from '../../server/app'
import App from '../../src/App.vue'
import { isRestarting, setOwner } from '../../src/kit/owner'
import { front, isImplemented, loadFiles, loadPage, reLaunchTo, type Query } from '../../src/kit/pages'
import { setStorage } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { named } from './hand'
import { rethrowComponentError } from './thrown'

// The apps in a test file share one page stack. An app that is still mounted would keep rendering pages and sending
// requests.
enableAutoUnmount(afterEach)

export interface Sent {
  method: string
  path: string
  /** Query parameters and body, merged. */
  fields: Record<string, string>
  headers: Record<string, string>
}

function read(url: string, init: RequestInit = {}): Sent {
  const { pathname, searchParams } = new URL(url, 'http://app')
  const body = typeof init.body === 'string' ? init.body : ''
  const sent = body.startsWith('{')
    ? (JSON.parse(body) as Record<string, string>)
    : Object.fromEntries(new URLSearchParams(body))
  const headers = init.headers as Record<string, string>
  return {
    method: init.method ?? 'GET',
    path: pathname,
    fields: { ...Object.fromEntries(searchParams), ...sent },
    headers,
  }
}

/**
 * Resets local storage and connects the app to a new stand-in server in the same process.
 * - `line.down`: all requests fail.
 * - `line.lost`: requests to this path (or 'all') reach the server, but the response is dropped.
 * - `line.answers`: responses by path that replace those of the server: data, a promise of it, or a `Response`.
 */
export function connect() {
  localStorage.clear()
  setOwner()
  isRestarting.value = false
  const server = createServer()
  const sent: Sent[] = []
  const line = { down: false, lost: undefined as string | undefined, answers: {} as Record<string, unknown> }
  const under = new Set<symbol>()
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    sent.push(read(url, init))
    const request = Symbol(url)
    under.add(request)
    try {
      if (line.down) throw new TypeError('no connection')
      const { path } = sent.at(-1)!
      if (path in line.answers) {
        const data = await line.answers[path]
        return data instanceof Response ? data.clone() : Response.json({ code: 0, msg: '', data })
      }
      const answer = await server.request(url, init)
      if (line.lost === 'all' || line.lost === path) throw new TypeError('the answer is lost')
      return answer
    } finally {
      under.delete(request)
    }
  })
  /** Waits until no request and no dynamic import is pending. */
  async function settled() {
    do {
      await flushPromises()
      await vi.dynamicImportSettled()
    } while (under.size > 0)
    await flushPromises()
    rethrowComponentError()
  }
  return { server, sent, line, settled, sentTo: (path: string) => sent.filter((it) => it.path === path) }
}

/** Signs in by writing the same storage entries as the sign-in page. */
export function signInUser(mobile = '13800000001', user: Partial<UserInfo> = {}) {
  setStorage('AUTH_TOKEN', `user-${mobile}`)
  setStorage('userInfo', { id: 1, token: `user-${mobile}`, mobile, nickName: '测试乐迷', ...user })
}

/** Mounts the whole app at a page, as if opened from a link. */
export async function openApp(path: string, query?: Query) {
  const line = connect()
  return { ...line, ...(await show(line, path, query)) }
}

/** Like `openApp`, but with an existing connection, for tests that prepare the storage or responses first. */
export async function show(line: ReturnType<typeof connect>, path: string, query?: Query) {
  await loadFiles()
  reLaunchTo(path, query)
  const app = mount(App, { attachTo: document.body })
  if (!isImplemented(path)) throw new Error(`There is no page ${path} yet.`)
  const inFront = () => app.find('.page:not(.covered)')
  /** Waits until the active page has rendered and nothing is pending. Rethrows errors thrown by components. */
  async function rendered() {
    await line.settled()
    if (!front.value || front.value.fields || !isImplemented(front.value.route)) return
    // The page's code failed to load. Loading it again throws the reason.
    await loadPage(front.value.route)
    await line.settled()
  }
  await rendered()
  const text = () => inFront().text()
  /** Taps the control with this text or label on the active page, or within `part`. */
  const tap = (name: string | RegExp, part?: string) =>
    named(part ? inFront().find(part) : inFront(), name).trigger('click')
  /** Taps a control and waits until nothing is pending. */
  async function press(name: string | RegExp, part?: string) {
    await tap(name, part)
    await rendered()
  }
  return { app, text, tap, press, rendered }
}
