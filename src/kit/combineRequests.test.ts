import { expect, test } from 'vitest'
import type { Outcome } from './http'
import { combineRequests } from './combineRequests'

test("reports a refusal only for the main request; a retry doesn't repeat successful requests", async () => {
  const sentRequests: string[] = []
  const refusedRequests: string[] = ['entry', 'choices']
  const createRequest = (name: string) => async (): Promise<Outcome<string>> => {
    sentRequests.push(name)
    return refusedRequests.includes(name) ? { ok: false, reason: 'refused' } : { ok: true, data: name }
  }
  const requests = { entry: createRequest('entry'), choices: createRequest('choices') }
  expect(await combineRequests(requests, 'entry')()).toEqual({ ok: false, reason: 'refused' })

  refusedRequests.shift()
  const sendRequests = combineRequests(requests, 'entry')
  expect(await sendRequests()).toEqual({ ok: false, reason: 'no-response' })
  refusedRequests.shift()
  sentRequests.splice(0)
  expect(await sendRequests()).toEqual({ ok: true, data: { entry: 'entry', choices: 'choices' } })
  expect(sentRequests).toEqual(['choices'])
})
