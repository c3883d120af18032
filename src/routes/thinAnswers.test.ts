import { config, flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import {
  modifyResponses,
  findPageQueries,
  EVERY_PAGE_TIMEOUT_MS,
  allRoutes,
  mobileFor,
} from '../../tests/support/everyPage'
import { activePage, goBack } from '../kit/pages'

/** The kinds of fields that are removed from the responses. */
const kinds: Record<string, (value: unknown, name: string) => boolean> = {
  lists: Array.isArray,
  records: (value) => typeof value === 'object' && !Array.isArray(value),
  texts: (value) => typeof value === 'string',
  // Ids are always present.
  numbers: (value, name) => typeof value === 'number' && !/id$/i.test(name),
}
function thin(value: unknown, isLeftOut: (value: unknown, name: string) => boolean): unknown {
  if (Array.isArray(value)) return value.map((it) => thin(it, isLeftOut))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, it]) => [name, isLeftOut(it, name) ? null : thin(it, isLeftOut)]),
  )
}

afterEach(() => {
  config.global.config = {}
})

test.each([...Object.keys(kinds), 'data'])(
  'every page renders without errors when responses lack %s',
  async (kind) => {
    const faults: string[] = []
    let page = ''
    const note = (fault: unknown) =>
      void faults.push(
        `${page}: ${fault instanceof Error ? fault.stack?.split('\n').slice(0, 3).join(' ') : String(fault)}`,
      )
    vi.spyOn(console, 'error').mockImplementation(note)
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    config.global.config = { errorHandler: note }
    const line = connect()
    signInUser()
    const parameters = await findPageQueries()
    modifyResponses((data, url) => {
      if (url.includes('access_token')) return data
      const isLeftOut = kinds[kind]
      return isLeftOut ? thin(data, isLeftOut) : null
    })
    for (page of allRoutes) {
      signInUser(mobileFor(page))
      const opened = await openAppWith(line, page, parameters[page])
      await flushPromises()
      if (opened.app.find('.page:not(.covered) :is(.skeleton, .skeletons)').exists()) note('waits for ever')
      for (const [words] of opened.app.html().matchAll(/[^<>]*(NaN|undefined|Invalid Date|\[object)[^<>]*/g))
        note(words)
      for (const part of opened.app.findAll('.page:not(.covered) :is(b, .yen, .price, button)'))
        if (/￥(?![\d*])/.test(part.text()) && !part.element.parentElement!.querySelector('input'))
          note(`a price without a figure: ${part.text()}`)
      opened.app.unmount()
    }
    expect([...new Set(faults)]).toEqual([])
  },
  EVERY_PAGE_TIMEOUT_MS,
)

test(
  'every page loads once the same user has signed in again after an expired session',
  async () => {
    const line = connect()
    signInUser()
    const parameters = await findPageQueries()
    const ask = fetch
    let hasEnded = false
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
      ask(url, hasEnded ? { ...init, headers: { ...(init.headers as object), authorityToken: 'ended' } } : init),
    )
    const stuck: string[] = []
    for (const page of allRoutes) {
      signInUser(mobileFor(page))
      hasEnded = true
      const opened = await openAppWith(line, page, parameters[page])
      hasEnded = false
      signInUser(mobileFor(page))
      if (activePage.value?.route === 'pages/applogin/index') goBack()
      await opened.rendered()
      const isWaiting = opened.app.find('.page:not(.covered) :is(.skeleton, .skeletons)').exists()
      if (isWaiting || opened.readText().includes('登录后即可查看')) stuck.push(page)
      opened.app.unmount()
    }
    expect(stuck).toEqual([])
  },
  EVERY_PAGE_TIMEOUT_MS,
)
