import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { activePage, reLaunchTo } from '@/kit/pages'
import { order_create } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { sendOnce } from './sendOnce'

test("doesn't send a request twice while it is in flight; after a dropped response, links to the page with the result", async () => {
  const { network, requestsTo, settled } = connect()
  signInUser()
  reLaunchTo('pages/about/about')
  let respond: (response: Response) => void
  network.responses[order_create] = new Promise<Response>((resolve) => (respond = resolve))
  const resultLink = { label: '查看', to: 'mine/order/order', query: { state: 1 } }
  const send = (key: string) =>
    sendOnce<unknown, object>(order_create, {}, { key, message: '可能已经提交', resultLink })

  const firstResult = send('1')
  expect(await send('1')).toEqual({ ok: false, reason: 'refused' })
  const resultWithOtherKey = send('2')
  respond!(new Response('{ "code": ')) // incomplete JSON: the connection was cut
  expect(await Promise.all([firstResult, resultWithOtherKey])).toEqual(
    [1, 2].map(() => ({ ok: false, reason: 'no-response' })),
  )
  expect(requestsTo(order_create)).toHaveLength(2)

  dialogs[0]!.answer(true)
  await settled()
  expect(activePage.value).toMatchObject({ route: 'mine/order/order', query: { state: '1' } })
})
