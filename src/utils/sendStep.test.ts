import { expect, test } from 'vitest'
import { order_create } from '@/types/endpoints'
import { connect, signedIn } from '../../tests/support/app'
import { sendStep } from './sendStep'

test.each([
  ['refused, as it was done before', Response.json({ code: 1, msg: '不存在' }), true, true],
  ['refused', Response.json({ code: 1, msg: '不能删除' }), false, false],
  ['lost, but done', new Response('', { status: 504 }), true, true],
  ['lost, and nobody knows', new Response('', { status: 504 }), undefined, false],
])('a step %s', async (_, answer, stands, isDone) => {
  const { line } = connect()
  signedIn()
  line.answers[order_create] = answer
  expect(await sendStep<unknown, object>(order_create, {}, async () => stands)).toBe(isDone)
})
