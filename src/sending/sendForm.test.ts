import { expect, test, vi } from 'vitest'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg, toast } from '@/kit/toasts'
import { activePage, openPage } from '@/kit/pages'
import { order_create, purchase_list } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { sendForm } from './sendForm'

const droppedResponse = () => new Response('', { status: 504 })
/** Response to a submitted form. */
const NEW_ID = 7

/** Simulates a server that stores texts. With `canUpdate`, a form can replace the stored text. */
function createServer({ canUpdate }: { canUpdate: boolean }) {
  const { network, requestsTo } = connect()
  signInUser()
  const storedTexts: string[] = []
  let isLookupWorking = true
  const send = (text: string) =>
    sendForm<unknown, object, string>(
      order_create,
      { text },
      {
        key: 'form',
        findOnServer: async () => (isLookupWorking ? storedTexts.includes(text) && text : undefined),
        updateExisting: canUpdate ? async () => ({ ok: true, data: storedTexts.splice(0, 1, text) }) : undefined,
      },
    )
  /** Sends a text and drops the response. `canLookUp`: the form can check afterwards whether the text has arrived. */
  async function sendWithoutResponse(
    text: string,
    { hasArrived, canLookUp }: { hasArrived: boolean; canLookUp: boolean },
  ) {
    isLookupWorking = canLookUp
    network.responses[order_create] = droppedResponse()
    const pendingOutcome = send(text)
    if (hasArrived) storedTexts.push(text)
    const outcome = await pendingOutcome
    isLookupWorking = true
    network.responses[order_create] = NEW_ID
    return outcome
  }
  return { storedTexts, send, sendWithoutResponse, countRequests: () => requestsTo(order_create).length }
}

test("resubmits after a dropped response only if the server confirms that the form hasn't arrived", async () => {
  const { send, sendWithoutResponse, countRequests } = createServer({ canUpdate: false })
  expect([await sendWithoutResponse('a', { hasArrived: true, canLookUp: true }), countRequests()]).toEqual([
    { ok: true, data: 'a' },
    1,
  ])
  expect([await sendWithoutResponse('b', { hasArrived: false, canLookUp: true }), countRequests()]).toMatchObject([
    { reason: 'no-response' },
    2,
  ])
  expect([await send('b'), countRequests()]).toEqual([{ ok: true, data: NEW_ID }, 3])
  expect([await sendWithoutResponse('c', { hasArrived: true, canLookUp: false }), countRequests()]).toMatchObject([
    { reason: 'no-response' },
    4,
  ])
  expect([await send('c'), countRequests()]).toEqual([{ ok: true, data: 'c' }, 4])
})

test('after a dropped response, an edited form replaces the stored draft, or is not sent if that is impossible', async () => {
  const server = createServer({ canUpdate: true })
  await server.sendWithoutResponse('124', { hasArrived: true, canLookUp: false })
  expect([(await server.send('104')).ok, server.storedTexts, server.countRequests()]).toEqual([true, ['104'], 1])

  const serverWithoutUpdates = createServer({ canUpdate: false })
  await serverWithoutUpdates.sendWithoutResponse('124', { hasArrived: true, canLookUp: false })
  expect([
    await serverWithoutUpdates.send('104'),
    serverWithoutUpdates.storedTexts,
    serverWithoutUpdates.countRequests(),
  ]).toEqual([{ ok: false, reason: 'earlier-draft-kept', data: '124' }, ['124'], 1])
  // A draft that hasn't arrived doesn't prevent sending the edited one.
  await serverWithoutUpdates.sendWithoutResponse('90', { hasArrived: false, canLookUp: false })
  expect([await serverWithoutUpdates.send('80'), serverWithoutUpdates.countRequests()]).toEqual([
    { ok: true, data: NEW_ID },
    3,
  ])
})

test('submits a form only once if the user opens it again after a dropped response and enters the same content', async () => {
  const { network, requestsTo } = connect()
  signInUser()
  let storedName: string | undefined
  /** Opens the form again and submits it. Returns whether that succeeded, and the number of requests so far. */
  async function send(name: string) {
    openPage('pages/about/about')
    const outcome = await sendForm<unknown, object, string>(
      order_create,
      { name },
      { page: activePage.value, findOnServer: async () => storedName },
    )
    return [outcome.ok, requestsTo(order_create).length]
  }
  network.responses[order_create] = droppedResponse()
  expect(await send('沈小满')).toEqual([false, 1])
  // Within ten minutes, the same content counts as the same draft.
  const now = Date.now()
  const dateNow = vi.spyOn(Date, 'now').mockImplementation(() => now + 9 * 60_000)
  storedName = '沈小满'
  network.responses[order_create] = NEW_ID
  // Different content is a new draft.
  expect(await send('沈大满')).toEqual([true, 2])
  expect(await send('沈小满')).toEqual([true, 2])
  // The first draft is known to have arrived: this is a new one.
  expect(await send('沈小满')).toEqual([true, 3])
  dateNow.mockRestore()
  // The second form is submitted while the request of the first is in flight.
  expect(await Promise.all([send('沈小满'), send('沈小满')])).toEqual([
    [true, 4],
    [true, 4],
  ])
})

test("doesn't report a draft as submitted when the server can't tell which of two drafts has arrived", async () => {
  const { network, requestsTo } = connect()
  signInUser()
  let hasArrived = false
  const send = (number: string) =>
    sendForm<unknown, object, boolean>(
      order_create,
      { number },
      { key: 'parcel', findOnServer: async () => hasArrived },
    )
  network.responses[order_create] = droppedResponse()
  await send('SF1')
  await send('SF2')
  hasArrived = true
  expect([await send('SF1'), requestsTo(order_create).length]).toEqual([
    { ok: false, reason: 'earlier-draft-kept', data: true },
    2,
  ])
})

test('visitors who submit a form see the sign-in page, and a network error only if the network is down', async () => {
  const { network, requestsTo } = connect()
  const earlierSubmissions = useResource(() => call('GET', purchase_list), [])
  const send = () =>
    sendForm<unknown, object>(order_create, {}, { key: 'visit', earlierSubmissions, findOnServer: async () => false })
  msg('–') // replaced by any later message
  expect([await send(), toast.value?.message]).toEqual([{ ok: false, reason: 'signed-out' }, '–'])
  expect(activePage.value?.route).toBe('pages/applogin/index')
  network.isDown = true
  expect([(await send()).ok, toast.value?.message]).toEqual([false, '网络异常，请稍后重试'])
  expect(requestsTo(order_create)).toEqual([])
})

test('submits a form even if the first request for the earlier submissions never gets a response', async () => {
  const { network, requestsTo } = connect()
  signInUser()
  const earlierSubmissions = useResource(() => call('GET', purchase_list), [])
  network.responses[purchase_list] = new Promise(() => {})
  void earlierSubmissions.load()
  await vi.waitFor(() => expect(requestsTo(purchase_list)).toHaveLength(1))
  network.responses = { [purchase_list]: [], [order_create]: NEW_ID }
  expect(
    await sendForm(order_create, {} as never, { key: 'late', earlierSubmissions, findOnServer: async () => false }),
  ).toMatchObject({
    ok: true,
  })
})

test.each([
  ['sends it again to replace the other draft', true],
  ["informs the user if the other draft can't be replaced", false],
])(
  "doesn't report a draft as submitted if the server has a different one from another phone: %s",
  async (_, canUpdate) => {
    const { network } = connect()
    signInUser()
    let storedText = 'from the other phone'
    const send = () =>
      sendForm<unknown, object, string>(
        order_create,
        { text: 'from this phone' },
        {
          key: 'documents',
          findOnServer: async () => storedText,
          matchesDraft: (text) => text === 'from this phone',
          updateExisting: canUpdate ? async () => ({ ok: true, data: (storedText = 'from this phone') }) : undefined,
        },
      )
    network.responses[order_create] = droppedResponse()
    expect(await send()).toMatchObject({ ok: false, reason: canUpdate ? 'no-response' : 'earlier-draft-kept' })
    if (canUpdate) expect([(await send()).ok, storedText]).toEqual([true, 'from this phone'])
  },
)
