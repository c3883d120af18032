import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import {
  modifyResponses,
  findPageQueries,
  EVERY_PAGE_TIMEOUT_MS,
  allRoutes,
  mobileFor,
} from '../../tests/support/everyPage'

/** Converts all numbers in a response to strings. */
function convertNumbers(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(convertNumbers)
  if (typeof value === 'number') return String(value)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, convertNumbers(field)]))
}

/** Replaces `Math.random` with a fixed sequence of numbers. Returns a function that restarts the sequence. */
function fixRandomNumbers() {
  const [firstValue, multiplier, modulus] = [1, 16_807, 2_147_483_647]
  let value = firstValue
  vi.spyOn(Math, 'random').mockImplementation(() => {
    value = (value * multiplier) % modulus
    return value / modulus
  })
  return () => void (value = firstValue)
}

test(
  'every page renders the same when the server sends all numbers as strings',
  async () => {
    // Ignore prop type warnings, which are expected for numbers sent as strings.
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // With a stopped clock and fixed random numbers (used for pickup codes and colours), a page renders the same each time.
    vi.useFakeTimers({ toFake: ['Date', 'performance', 'setInterval', 'setTimeout'] })
    const restartRandomNumbers = fixRandomNumbers()
    connect()
    signInUser()
    const queries = await findPageQueries()

    /** Opens a page with modified responses and returns the lines of its HTML. */
    async function renderPage(route: string, modifyData: (data: unknown) => unknown) {
      restartRandomNumbers()
      const connection = connect()
      modifyResponses(modifyData)
      signInUser(mobileFor(route))
      const { app } = await openAppWith(connection, route, queries[route])
      const htmlLines = app.find('.page:not(.covered)').html().split('\n')
      app.unmount()
      return htmlLines
    }
    for (const route of allRoutes) {
      const expectedLines = await renderPage(route, (data) => data)
      expect.soft(await renderPage(route, convertNumbers), route).toEqual(expectedLines)
    }
  },
  EVERY_PAGE_TIMEOUT_MS,
)
