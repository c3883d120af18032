import { expect, test } from 'vitest'
import { useResource } from './resource'
import type { Outcome } from './http'

const noResponse = { ok: false, reason: 'no-response' } as const

test('ignores the response of an earlier request after that of a later one; a failed reload keeps the data', async () => {
  /** Functions that end the requests, in the order in which these were sent. */
  const respond: ((outcome: Outcome<string>) => void)[] = []
  const resource = useResource<string>(() => new Promise((resolve) => respond.push(resolve)))
  const first = resource.load()
  const second = resource.load()
  expect(resource.loadState).toBe('loading')

  respond[1]!({ ok: true, data: 'new' })
  await second
  respond[0]!({ ok: true, data: 'old' })
  await first
  expect(resource).toMatchObject({ data: 'new', loadState: undefined })

  const third = resource.load()
  respond[2]!(noResponse)
  expect(await third).toBe(false)
  expect(resource).toMatchObject({ data: 'new', loadState: undefined })
})

test('`failureReason` distinguishes missing, empty and refused responses', async () => {
  const outcomes: Outcome<string>[] = [
    noResponse,
    { ok: true, data: undefined },
    { ok: false, reason: 'refused' },
    { ok: true, data: 'text' },
  ]
  const resource = useResource(async () => outcomes.shift()!)
  for (const [loadState, failureReason] of [
    ['failed', 'no-response'],
    ['failed', 'none'],
    ['failed', 'refused'],
    [undefined, undefined],
  ]) {
    const load = resource.load()
    expect(resource.loadState).toBe('loading')
    await load
    expect(resource).toMatchObject({ loadState, failureReason })
  }
})
