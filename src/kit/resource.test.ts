import { expect, test } from 'vitest'
import { useResource } from './resource'
import type { Outcome } from './http'

const failure = { ok: false, reason: 'no-response' } as const

test('ignores a response that was overtaken by a newer one, and keeps the data when a reload fails', async () => {
  const settle: ((outcome: Outcome<string>) => void)[] = []
  const answer = useResource<string>(() => new Promise((resolve) => settle.push(resolve)))
  const first = answer.load()
  const second = answer.load()
  expect(answer.loadState).toBe('loading')

  settle[1]!({ ok: true, data: 'new' })
  await second
  settle[0]!({ ok: true, data: 'old' })
  await first
  expect(answer).toMatchObject({ data: 'new', loadState: undefined })

  const third = answer.load()
  settle[2]!(failure)
  expect(await third).toBe(false)
  expect(answer).toMatchObject({ data: 'new', loadState: undefined })
})

test('reports why there is no data after each failed or empty response', async () => {
  const outcomes: Outcome<string>[] = [
    failure,
    { ok: true, data: undefined },
    { ok: false, reason: 'refused' },
    { ok: true, data: 'there' },
  ]
  const answer = useResource(async () => outcomes.shift()!)
  for (const [loadState, failureReason] of [
    ['failed', 'no-response'],
    ['failed', 'none'],
    ['failed', 'refused'],
    [undefined, undefined],
  ]) {
    const load = answer.load()
    expect(answer.loadState).toBe('loading')
    await load
    expect(answer).toMatchObject({ loadState, failureReason })
  }
})
