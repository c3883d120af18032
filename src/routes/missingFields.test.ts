import { config, flushPromises, type VueWrapper } from '@vue/test-utils'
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

type FieldFilter = (value: unknown, name: string) => boolean

/** Sets all fields that match the filter to null, also those of nested objects. */
function clearFields(value: unknown, matches: FieldFilter): unknown {
  if (Array.isArray(value)) return value.map((item) => clearFields(item, matches))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, matches(field, name) ? null : clearFields(field, matches)]),
  )
}

const isObject: FieldFilter = (value) => typeof value === 'object' && !Array.isArray(value)
const isString: FieldFilter = (value) => typeof value === 'string'
/** Ids are always present. */
const isNumberExceptId: FieldFilter = (value, name) => typeof value === 'number' && !/id$/i.test(name)

const isLoading = (app: VueWrapper) => app.find('.page:not(.covered) :is(.skeleton, .skeletons)').exists()

/** Returns texts such as "NaN" on the page, and currency signs without an amount. */
function findWrongTexts(app: VueWrapper): string[] {
  const wrongTexts = [...app.html().matchAll(/[^<>]*(NaN|undefined|Invalid Date|\[object)[^<>]*/g)].map(
    ([text]) => text,
  )
  const pricesWithoutAmount = app
    .findAll('.page:not(.covered) :is(b, .yen, .price, button)')
    // Next to an input field, the user enters the amount.
    .filter((it) => /￥(?![\d*])/.test(it.text()) && !it.element.parentElement!.querySelector('input'))
  return [...wrongTexts, ...pricesWithoutAmount.map((it) => `price without amount: ${it.text()}`)]
}

afterEach(() => {
  config.global.config = {}
})

test.each<[missingFields: string, modifyData: (data: unknown) => unknown]>([
  ['lists', (data) => clearFields(data, Array.isArray)],
  ['objects', (data) => clearFields(data, isObject)],
  ['strings', (data) => clearFields(data, isString)],
  ['numbers', (data) => clearFields(data, isNumberExceptId)],
  ['data', () => null],
])(
  'every page renders without errors when the responses lack their %s',
  async (_, modifyData) => {
    const errors: string[] = []
    let route = ''
    const addError = (error: unknown) => {
      const text = error instanceof Error ? error.stack?.split('\n').slice(0, 3).join(' ') : String(error)
      errors.push(`${route}: ${text}`)
    }
    vi.spyOn(console, 'error').mockImplementation(addError)
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    config.global.config = { errorHandler: addError }
    const connection = connect()
    signInUser()
    const queries = await findPageQueries()
    // Without an access token, the app sends no other requests.
    modifyResponses((data, url) => (url.includes('access_token') ? data : modifyData(data)))
    for (route of allRoutes) {
      signInUser(mobileFor(route))
      const { app } = await openAppWith(connection, route, queries[route])
      await flushPromises()
      if (isLoading(app)) addError('never finishes loading')
      findWrongTexts(app).forEach(addError)
      app.unmount()
    }
    expect([...new Set(errors)]).toEqual([])
  },
  EVERY_PAGE_TIMEOUT_MS,
)

test(
  'every page loads its data after the session has expired and the same user has signed in again',
  async () => {
    const connection = connect()
    signInUser()
    const queries = await findPageQueries()
    const originalFetch = fetch
    let isSessionExpired = false
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      if (!isSessionExpired) return originalFetch(url, init)
      const headers = { ...(init.headers as object), authorityToken: 'expired' }
      return originalFetch(url, { ...init, headers })
    })
    const routesWithoutData: string[] = []
    for (const route of allRoutes) {
      signInUser(mobileFor(route))
      isSessionExpired = true
      const { app, rendered, readText } = await openAppWith(connection, route, queries[route])
      isSessionExpired = false
      signInUser(mobileFor(route))
      if (activePage.value?.route === 'pages/applogin/index') goBack()
      await rendered()
      if (isLoading(app) || readText().includes('登录后即可查看')) routesWithoutData.push(route)
      app.unmount()
    }
    expect(routesWithoutData).toEqual([])
  },
  EVERY_PAGE_TIMEOUT_MS,
)
