import { expect, test } from 'vitest'
import { useResource } from './resource'
import type { Outcome } from './http'

const noResponse = { ok: false, reason: 'no-response' } as const

test('ignores a response that was overtaken by a newer one, and keeps the data when a reload fails', async () => {
  const responders: ((outcome: Outcome<string>) => void)[] = []
  const resource = useResource<string>(() => new Promise((resolve) => responders.push(resolve)))
  const first = resource.load()
  const second = resource.load()
  expect(resource.loadState).toBe('loading')

  responders[1]!({ ok: true, data: 'new' })
  await second
  responders[0]!({ ok: true, data: 'old' })
  await first
  expect(resource).toMatchObject({ data: 'new', loadState: undefined })

  const third = resource.load()
  responders[2]!(noResponse)
  expect(await third).toBe(false)
  expect(resource).toMatchObject({ data: 'new', loadState: undefined })
})

test('reports why there is no data after each failed or empty response', async () => {
  const outcomes: Outcome<string>[] = [
    noResponse,
    { ok: true, data: undefined },
    { ok: false, reason: 'refused' },
    { ok: true, data: 'there' },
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
