import { expect, test } from 'vitest'
import { UNCONFIRMED_MESSAGE } from './sendAndVerify'
import { NETWORK_ERROR, msg, toast } from '@/kit/toasts'
import { order_create } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { sendIrreversible } from './sendIrreversible'

const refusal = (reason: string) => Response.json({ code: 1, msg: reason })
const droppedResponse = () => new Response('', { status: 504 })
const EARLIER_MESSAGE = '–'

test.each([
  ['refused because it was already done', refusal('不存在'), true, '不存在'],
  ['refused', refusal('不能删除'), false, '不能删除'],
  ['done despite a dropped response', droppedResponse(), true, EARLIER_MESSAGE],
  ['not done after a dropped response', droppedResponse(), false, NETWORK_ERROR],
  ['in an unknown state after a dropped response', droppedResponse(), undefined, UNCONFIRMED_MESSAGE],
])(
  'returns whether the action has taken effect, and shows the matching message, if it was %s',
  async (_, response, isDone, message) => {
    const { network } = connect()
    signInUser()
    msg(EARLIER_MESSAGE)
    network.responses[order_create] = response
    expect(await sendIrreversible<unknown, object>(order_create, {}, async () => isDone)).toBe(isDone === true)
    expect(toast.value?.message).toBe(message)
  },
)
