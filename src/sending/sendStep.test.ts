import { expect, test } from 'vitest'
import { UNKNOWN } from './fulfil'
import { BAD_LINE, msg, notice } from '@/kit/notices'
import { order_create } from '@/types/endpoints'
import { connect, signedIn } from '../../tests/support/app'
import { sendStep } from './sendStep'

test.each([
  ['refused, as it was done before', Response.json({ code: 1, msg: '不存在' }), true, '不存在'],
  ['refused', Response.json({ code: 1, msg: '不能删除' }), false, '不能删除'],
  ['lost, but done', new Response('', { status: 504 }), true, '–'],
  ['lost, and not done', new Response('', { status: 504 }), false, BAD_LINE],
  ['lost, and nobody knows', new Response('', { status: 504 }), undefined, UNKNOWN],
])('a step %s', async (_, answer, stands, told) => {
  const { line } = connect()
  signedIn()
  msg('–')
  line.answers[order_create] = answer
  expect(await sendStep<unknown, object>(order_create, {}, async () => stands)).toBe(stands === true)
  expect(notice.value?.message).toBe(told)
})
