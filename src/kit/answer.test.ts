import { expect, test } from 'vitest'
import { useAnswer } from './answer'
import type { Outcome } from './http'

const failure = { ok: false, why: 'no-answer' } as const

test('ignores a response that was overtaken by a newer one, and keeps the data when a reload fails', async () => {
  const settle: ((outcome: Outcome<string>) => void)[] = []
  const answer = useAnswer<string>(() => new Promise((resolve) => settle.push(resolve)))
  const first = answer.load()
  const second = answer.load()
  expect(answer.waiting).toBe('loading')

  settle[1]!({ ok: true, data: 'new' })
  await second
  settle[0]!({ ok: true, data: 'old' })
  await first
  expect(answer).toMatchObject({ data: 'new', waiting: undefined })

  const third = answer.load()
  settle[2]!(failure)
  expect(await third).toBe(false)
  expect(answer).toMatchObject({ data: 'new', waiting: undefined })
})

test('reports why there is no data after each failed or empty response', async () => {
  const outcomes: Outcome<string>[] = [
    failure,
    { ok: true, data: undefined },
    { ok: false, why: 'refused' },
    { ok: true, data: 'there' },
  ]
  const answer = useAnswer(async () => outcomes.shift()!)
  for (const [waiting, missing] of [
    ['failed', 'no-answer'],
    ['failed', 'none'],
    ['failed', 'refused'],
    [undefined, undefined],
  ]) {
    const load = answer.load()
    expect(answer.waiting).toBe('loading')
    await load
    expect(answer).toMatchObject({ waiting, missing })
  }
})
