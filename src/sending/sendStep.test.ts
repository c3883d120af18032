import { expect, test } from 'vitest'
import { UNCONFIRMED_MESSAGE } from './sendAndVerify'
import { NETWORK_ERROR, msg, toast } from '@/kit/toasts'
import { order_create } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { sendStep } from './sendStep'

test.each([
  ['refused because it was already done', Response.json({ code: 1, msg: '不存在' }), true, '不存在'],
  ['refused', Response.json({ code: 1, msg: '不能删除' }), false, '不能删除'],
  ['done despite a dropped response', new Response('', { status: 504 }), true, '–'],
  ['not done after a dropped response', new Response('', { status: 504 }), false, NETWORK_ERROR],
  ['in an unknown state after a dropped response', new Response('', { status: 504 }), undefined, UNCONFIRMED_MESSAGE],
])(
  'returns the actual result and shows the matching message when a step is %s',
  async (_, response, isDone, message) => {
    const { network } = connect()
    signInUser()
    msg('–')
    network.responses[order_create] = response
    expect(await sendStep<unknown, object>(order_create, {}, async () => isDone)).toBe(isDone === true)
    expect(toast.value?.message).toBe(message)
  },
)
