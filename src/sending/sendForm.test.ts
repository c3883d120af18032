import { expect, test, vi } from 'vitest'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg, notice } from '@/kit/notices'
import { activePage, openPage } from '@/kit/pages'
import { order_create, purchase_list } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { sendForm } from './sendForm'

/** Simulates a server that stores what arrives, behind a connection that drops its responses. */
function keeper({ corrects }: { corrects: boolean }) {
  const { network, requestsTo } = connect()
  signInUser()
  const kept: string[] = []
  let isReached = true
  const send = (text: string) =>
    sendForm<unknown, object, string>(
      order_create,
      { text },
      {
        key: 'form',
        findOnServer: async () => (isReached ? kept.includes(text) && text : undefined),
        updateExisting: corrects ? async () => ({ ok: true, data: kept.splice(0, 1, text) }) : undefined,
      },
    )
  async function lose(text: string, { arrives, asks }: { arrives: boolean; asks: boolean }) {
    isReached = asks
    network.responses[order_create] = new Response('', { status: 504 })
    const sending = send(text)
    if (arrives) kept.push(text)
    const answer = await sending
    isReached = true
    network.responses[order_create] = 7
    return answer
  }
  return { kept, send, lose, requests: () => requestsTo(order_create).length }
}

test("resubmits after a dropped response only if the server confirms that the form hasn't arrived", async () => {
  const { send, lose, requests } = keeper({ corrects: false })
  expect([await lose('a', { arrives: true, asks: true }), requests()]).toEqual([{ ok: true, data: 'a' }, 1])
  expect([await lose('b', { arrives: false, asks: true }), requests()]).toMatchObject([{ reason: 'no-response' }, 2])
  expect([await send('b'), requests()]).toEqual([{ ok: true, data: 7 }, 3])
  expect([await lose('c', { arrives: true, asks: false }), requests()]).toMatchObject([{ reason: 'no-response' }, 4])
  expect([await send('c'), requests()]).toEqual([{ ok: true, data: 'c' }, 4])
})

test("a form edited after a dropped response updates the submitted one, or isn't reported as submitted", async () => {
  const corrected = keeper({ corrects: true })
  await corrected.lose('124', { arrives: true, asks: false })
  expect([(await corrected.send('104')).ok, corrected.kept, corrected.requests()]).toEqual([true, ['104'], 1])

  const final = keeper({ corrects: false })
  await final.lose('124', { arrives: true, asks: false })
  expect([await final.send('104'), final.kept, final.requests()]).toEqual([
    { ok: false, reason: 'earlier-draft-kept', data: '124' },
    ['124'],
    1,
  ])
  await final.lose('90', { arrives: false, asks: false })
  expect([await final.send('80'), final.requests()]).toEqual([{ ok: true, data: 7 }, 3])
})

test('submits a form once when the user fills it in identically after a dropped response', async () => {
  const { network, requestsTo } = connect()
  signInUser()
  let found: string | undefined
  async function send(name: string) {
    openPage('pages/about/about')
    const answer = await sendForm<unknown, object, string>(
      order_create,
      { name },
      { page: activePage.value, findOnServer: async () => found },
    )
    return [answer.ok, requestsTo(order_create).length]
  }
  network.responses[order_create] = new Response('', { status: 504 })
  expect(await send('沈小满')).toEqual([false, 1])
  const now = Date.now()
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now + 9 * 60_000)
  found = '沈小满'
  network.responses[order_create] = 7
  expect(await send('沈大满')).toEqual([true, 2])
  expect(await send('沈小满')).toEqual([true, 2])
  expect(await send('沈小满')).toEqual([true, 3])
  clock.mockRestore()
  // The first request is still in flight.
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
  network.responses[order_create] = new Response('', { status: 504 })
  await send('SF1')
  await send('SF2')
  hasArrived = true
  expect([await send('SF1'), requestsTo(order_create).length]).toEqual([
    { ok: false, reason: 'earlier-draft-kept', data: true },
    2,
  ])
})

test('asks visitors to sign in before submitting, without showing a network error', async () => {
  const { network, requestsTo } = connect()
  const earlierRecords = useResource(() => call('GET', purchase_list), [])
  const send = () =>
    sendForm<unknown, object>(order_create, {}, { key: 'visit', earlierRecords, findOnServer: async () => false })
  msg('–')
  expect([await send(), notice.value?.message]).toEqual([{ ok: false, reason: 'signed-out' }, '–'])
  expect(activePage.value?.route).toBe('pages/applogin/index')
  network.isDown = true
  expect([(await send()).ok, notice.value?.message]).toEqual([false, '网络异常，请稍后重试'])
  expect(requestsTo(order_create)).toEqual([])
})

test('submits without waiting for an earlier request that may never complete', async () => {
  const { network, requestsTo } = connect()
  signInUser()
  const earlierRecords = useResource(() => call('GET', purchase_list), [])
  network.responses[purchase_list] = new Promise(() => {})
  void earlierRecords.load()
  await vi.waitFor(() => expect(requestsTo(purchase_list)).toHaveLength(1))
  network.responses = { [purchase_list]: [], [order_create]: 7 }
  expect(
    await sendForm(order_create, {} as never, { key: 'late', earlierRecords, findOnServer: async () => false }),
  ).toMatchObject({
    ok: true,
  })
})

test.each([true, false])(
  "doesn't report a form submitted on another phone as this draft; it can be corrected: %s",
  async (corrects) => {
    const { network } = connect()
    signInUser()
    let kept = 'theirs'
    const send = () =>
      sendForm<unknown, object, string>(
        order_create,
        { text: 'mine' },
        {
          key: 'papers',
          findOnServer: async () => kept,
          matchesDraft: (text) => text === 'mine',
          updateExisting: corrects ? async () => ({ ok: true, data: (kept = 'mine') }) : undefined,
        },
      )
    network.responses[order_create] = new Response('', { status: 504 })
    expect(await send()).toMatchObject({ ok: false, reason: corrects ? 'no-response' : 'earlier-draft-kept' })
    if (corrects) expect([(await send()).ok, kept]).toEqual([true, 'mine'])
  },
)
