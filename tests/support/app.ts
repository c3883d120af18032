import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, vi } from 'vitest'
import { createServer } from '../../server/app'
import App from '../../src/App.vue'
import { isAppOver, setOwner } from '../../src/kit/owner'
import { front, isBuilt, loadFiles, loadPage, reLaunchTo, type Query } from '../../src/kit/pages'
import { setStorage } from '../../src/kit/storage'
import type { UserInfo } from '../../src/types/account'
import { named } from './hand'
import { tellThrown } from './thrown'

// All apps of a file share one page stack: one left over would go on drawing pages and sending requests.
enableAutoUnmount(afterEach)

export interface Sent {
  method: string
  path: string
  /** Query and body together, as text. */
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
 * A fresh device before a fresh stand-in server, in one process. `line.down` cuts the line. While `line.lost` is a path, or
 * 'all', the server gets what is sent there, but its answers get lost. `line.answers` replaces what a path answers, for cases
 * that the sample data doesn't hold: by data, by a promise of it, or by a whole Response.
 */
export function connect() {
  localStorage.clear()
  setOwner()
  isAppOver.value = false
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
  /** Waits until nothing is under way any more, neither a request nor the code of something that is shown for the first time. */
  async function settled() {
    do {
      await flushPromises()
      await vi.dynamicImportSettled()
    } while (under.size > 0)
    await flushPromises()
    tellThrown()
  }
  return { server, sent, line, settled, sentTo: (path: string) => sent.filter((it) => it.path === path) }
}

/** Signs in on the device, as the sign-in page would leave it. */
export function signedIn(mobile = '13800000001', user: Partial<UserInfo> = {}) {
  setStorage('AUTH_TOKEN', `user-${mobile}`)
  setStorage('userInfo', { id: 1, token: `user-${mobile}`, mobile, nickName: '测试乐迷', ...user })
}

/** The whole app with one page in front, as after opening a link to it. */
export async function openApp(path: string, query?: Query) {
  const line = connect()
  return { ...line, ...(await show(line, path, query)) }
}

/** The same on a device that is connected and prepared already. */
export async function show(line: ReturnType<typeof connect>, path: string, query?: Query) {
  await loadFiles()
  reLaunchTo(path, query)
  const app = mount(App, { attachTo: document.body })
  if (!isBuilt(path)) throw new Error(`There is no page ${path} yet.`)
  const inFront = () => app.find('.page:not(.covered)')
  /** Waits for the page in front, and until nothing is under way any more. Throws what a component has thrown meanwhile. */
  async function drawn() {
    await line.settled()
    if (!front.value || front.value.fields || !isBuilt(front.value.route)) return
    // Its code can't be had: this says why.
    await loadPage(front.value.route)
    await line.settled()
  }
  await drawn()
  /** The text of the page in front. */
  const text = () => inFront().text()
  /** Taps what bears the name, on the page in front or in a part of it. */
  const tap = (name: string | RegExp, part?: string) =>
    named(part ? inFront().find(part) : inFront(), name).trigger('click')
  /** The same, and waits for what follows. */
  async function press(name: string | RegExp, part?: string) {
    await tap(name, part)
    await drawn()
  }
  return { app, text, tap, press, drawn }
}
