import { expect, test, vi } from 'vitest'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { msg, notice } from '@/kit/notices'
import { front, openPage } from '@/kit/pages'
import { order_create, purchase_list } from '@/types/endpoints'
import { connect, signedIn } from '../../tests/support/app'
import { sendForm } from './sendForm'

/** A server that keeps what arrives, before a line that loses its answers. */
function keeper({ corrects }: { corrects: boolean }) {
  const { line, sentTo } = connect()
  signedIn()
  const kept: string[] = []
  let isReached = true
  const send = (text: string) =>
    sendForm<unknown, object, string>(
      order_create,
      { text },
      {
        key: 'form',
        find: async () => (isReached ? kept.includes(text) && text : undefined),
        correct: corrects ? async () => ({ ok: true, data: kept.splice(0, 1, text) }) : undefined,
      },
    )
  async function lose(text: string, { arrives, asks }: { arrives: boolean; asks: boolean }) {
    isReached = asks
    line.answers[order_create] = new Response('', { status: 504 })
    const sending = send(text)
    if (arrives) kept.push(text)
    const answer = await sending
    isReached = true
    line.answers[order_create] = 7
    return answer
  }
  return { kept, send, lose, requests: () => sentTo(order_create).length }
}

test('a form whose answer got lost goes out again only when the server says that it has not arrived', async () => {
  const { send, lose, requests } = keeper({ corrects: false })
  expect([await lose('a', { arrives: true, asks: true }), requests()]).toEqual([{ ok: true, data: 'a' }, 1])
  expect([await lose('b', { arrives: false, asks: true }), requests()]).toMatchObject([{ why: 'no-answer' }, 2])
  expect([await send('b'), requests()]).toEqual([{ ok: true, data: 7 }, 3])
  expect([await lose('c', { arrives: true, asks: false }), requests()]).toMatchObject([{ why: 'no-answer' }, 4])
  expect([await send('c'), requests()]).toEqual([{ ok: true, data: 'c' }, 4])
})

test('what was written anew after a lost answer corrects what has arrived, or is not told as sent', async () => {
  const corrected = keeper({ corrects: true })
  await corrected.lose('124', { arrives: true, asks: false })
  expect([(await corrected.send('104')).ok, corrected.kept, corrected.requests()]).toEqual([true, ['104'], 1])

  const final = keeper({ corrects: false })
  await final.lose('124', { arrives: true, asks: false })
  expect([await final.send('104'), final.kept, final.requests()]).toEqual([
    { ok: false, why: 'earlier', data: '124' },
    ['124'],
    1,
  ])
  await final.lose('90', { arrives: false, asks: false })
  expect([await final.send('80'), final.requests()]).toEqual([{ ok: true, data: 7 }, 3])
})

test('a form that was left without an answer and filled in anew just the same is sent once', async () => {
  const { line, sentTo } = connect()
  signedIn()
  let found: string | undefined
  async function send(name: string) {
    openPage('pages/about/about')
    const answer = await sendForm<unknown, object, string>(
      order_create,
      { name },
      { page: front.value, find: async () => found },
    )
    return [answer.ok, sentTo(order_create).length]
  }
  line.answers[order_create] = new Response('', { status: 504 })
  expect(await send('沈小满')).toEqual([false, 1])
  const now = Date.now()
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now + 9 * 60_000)
  found = '沈小满'
  line.answers[order_create] = 7
  expect(await send('沈大满')).toEqual([true, 2])
  expect(await send('沈小满')).toEqual([true, 2])
  expect(await send('沈小满')).toEqual([true, 3])
  clock.mockRestore()
  // The first one is still on its way.
  expect(await Promise.all([send('沈小满'), send('沈小满')])).toEqual([
    [true, 4],
    [true, 4],
  ])
})

test('where the server says only that something has arrived, nobody knows which of two drafts it is', async () => {
  const { line, sentTo } = connect()
  signedIn()
  let hasArrived = false
  const send = (number: string) =>
    sendForm<unknown, object, boolean>(order_create, { number }, { key: 'parcel', find: async () => hasArrived })
  line.answers[order_create] = new Response('', { status: 504 })
  await send('SF1')
  await send('SF2')
  hasArrived = true
  expect([await send('SF1'), sentTo(order_create).length]).toEqual([{ ok: false, why: 'earlier', data: true }, 2])
})

test('visitors are led to sign in before anything goes out, and read of no bad line', async () => {
  const { line, sentTo } = connect()
  const earlier = useAnswer(() => call('GET', purchase_list), [])
  const send = () => sendForm<unknown, object>(order_create, {}, { key: 'visit', earlier, find: async () => false })
  msg('–')
  expect([await send(), notice.value?.message]).toEqual([{ ok: false, why: 'signed-out' }, '–'])
  expect(front.value?.route).toBe('pages/applogin/index')
  line.down = true
  expect([(await send()).ok, notice.value?.message]).toEqual([false, '网络异常，请稍后重试'])
  expect(sentTo(order_create)).toEqual([])
})

test('a form doesn’t wait for what was asked before it, which may never be answered', async () => {
  const { line, sentTo } = connect()
  signedIn()
  const earlier = useAnswer(() => call('GET', purchase_list), [])
  line.answers[purchase_list] = new Promise(() => {})
  void earlier.load()
  await vi.waitFor(() => expect(sentTo(purchase_list)).toHaveLength(1))
  line.answers = { [purchase_list]: [], [order_create]: 7 }
  expect(await sendForm(order_create, {} as never, { key: 'late', earlier, find: async () => false })).toMatchObject({
    ok: true,
  })
})

test.each([true, false])(
  'what came from another phone is not told as this draft; it can be corrected: %s',
  async (corrects) => {
    const { line } = connect()
    signedIn()
    let kept = 'theirs'
    const send = () =>
      sendForm<unknown, object, string>(
        order_create,
        { text: 'mine' },
        {
          key: 'papers',
          find: async () => kept,
          isSame: (text) => text === 'mine',
          correct: corrects ? async () => ({ ok: true, data: (kept = 'mine') }) : undefined,
        },
      )
    line.answers[order_create] = new Response('', { status: 504 })
    expect(await send()).toMatchObject({ ok: false, why: corrects ? 'no-answer' : 'earlier' })
    if (corrects) expect([(await send()).ok, kept]).toEqual([true, 'mine'])
  },
)
