import { expect, test } from 'vitest'
import type { Outcome } from './http'
import { combineRequests } from './combineRequests'

test('a refused secondary request counts as a missing response, and a retry repeats only the failed requests', async () => {
  const sentRequests: string[] = []
  const refusedRequests = new Set(['order', 'coupons'])
  const createRequest = (name: string) => async (): Promise<Outcome<string>> => {
    sentRequests.push(name)
    return refusedRequests.has(name) ? { ok: false, reason: 'refused' } : { ok: true, data: name }
  }
  const requests = { order: createRequest('order'), coupons: createRequest('coupons') }
  expect(await combineRequests(requests, 'order')()).toEqual({ ok: false, reason: 'refused' })

  refusedRequests.delete('order')
  const sendRequests = combineRequests(requests, 'order')
  expect(await sendRequests()).toEqual({ ok: false, reason: 'no-response' })

  refusedRequests.delete('coupons')
  sentRequests.splice(0)
  expect(await sendRequests()).toEqual({ ok: true, data: { order: 'order', coupons: 'coupons' } })
  expect(sentRequests).toEqual(['coupons'])
})
