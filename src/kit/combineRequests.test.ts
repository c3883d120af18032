import { expect, test } from 'vitest'
import type { Outcome } from './http'
import { combineRequests } from './combineRequests'

test('reports only the main request as refused; a retry repeats only the requests that failed', async () => {
  const asked: string[] = []
  const refused: string[] = ['entry', 'choices']
  const question = (name: string) => async (): Promise<Outcome<string>> => {
    asked.push(name)
    return refused.includes(name) ? { ok: false, reason: 'refused' } : { ok: true, data: name }
  }
  const questions = { entry: question('entry'), choices: question('choices') }
  expect(await combineRequests(questions, 'entry')()).toEqual({ ok: false, reason: 'refused' })

  refused.shift()
  const ask = combineRequests(questions, 'entry')
  expect(await ask()).toEqual({ ok: false, reason: 'no-response' })
  refused.shift()
  asked.splice(0)
  expect(await ask()).toEqual({ ok: true, data: { entry: 'entry', choices: 'choices' } })
  expect(asked).toEqual(['choices'])
})
