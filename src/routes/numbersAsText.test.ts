import { expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../tests/support/app'
import {
  modifyResponses,
  findPageQueries,
  EVERY_PAGE_TIMEOUT_MS,
  allRoutes,
  mobileFor,
} from '../../tests/support/everyPage'

function asText(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(asText)
  if (typeof value === 'number') return String(value)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, it]) => [key, asText(it)]))
}

test(
  'every page renders the same when the server sends all numbers as strings',
  async () => {
    // Ignore prop type warnings, which are expected for numbers sent as strings.
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // Stop the clock and fix the random numbers (used for pickup codes), so that a page renders the same each time.
    vi.useFakeTimers({ toFake: ['Date', 'performance', 'setInterval', 'setTimeout'] })
    let dice = 1
    vi.spyOn(Math, 'random').mockImplementation(() => (dice = (dice * 16_807) % 2_147_483_647) / 2_147_483_647)
    connect()
    signInUser()
    const parameters = await findPageQueries()

    async function look(page: string, change: (data: unknown) => unknown) {
      dice = 1
      const line = connect()
      modifyResponses(change)
      signInUser(mobileFor(page))
      const { app } = await openAppWith(line, page, parameters[page])
      const seen = app.find('.page:not(.covered)').html().split('\n')
      app.unmount()
      return seen
    }
    for (const page of allRoutes) {
      const usual = await look(page, (data) => data)
      expect.soft(await look(page, asText), page).toEqual(usual)
    }
  },
  EVERY_PAGE_TIMEOUT_MS,
)
