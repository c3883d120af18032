import { expect, test } from 'vitest'
import type { Outcome } from './http'
import { together } from './together'

test('reports only the main request as refused; a retry repeats only the requests that failed', async () => {
  const asked: string[] = []
  const refused: string[] = ['entry', 'choices']
  const question = (name: string) => async (): Promise<Outcome<string>> => {
    asked.push(name)
    return refused.includes(name) ? { ok: false, why: 'refused' } : { ok: true, data: name }
  }
  const questions = { entry: question('entry'), choices: question('choices') }
  expect(await together(questions, 'entry')()).toEqual({ ok: false, why: 'refused' })

  refused.shift()
  const ask = together(questions, 'entry')
  expect(await ask()).toEqual({ ok: false, why: 'no-answer' })
  refused.shift()
  asked.splice(0)
  expect(await ask()).toEqual({ ok: true, data: { entry: 'entry', choices: 'choices' } })
  expect(asked).toEqual(['choices'])
})
