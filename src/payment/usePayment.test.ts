import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { connect, signedIn } from '../../tests/support/app'
import { answerOf } from '../../tests/support/server'
import { holdTime, wake } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { currentPage, front, goBack, openPage as openAnother, reLaunchTo } from '@/kit/pages'
import type { Id } from '@/types/account'
import { member_check, member_pay, order_check, order_pay, recharge_create } from '@/types/endpoints'
import { orders } from '@/orders/orderPayment'
import { keepPayment, openPayment } from './openPayments'
import { recharges, usePayment } from './usePayment'

const letPass = holdTime()
let line: ReturnType<typeof connect>
let payment: ReturnType<typeof usePayment>
/** What the page has heard, in order. */
let heard: [string, Id][]

beforeEach(() => {
  line = connect()
  signedIn()
  reLaunchTo('pages/about/about')
})

/** A page that pays orders, or recharges. */
function openPage(kind = orders) {
  heard = []
  const hear = (outcome: string) => (id: Id) => void heard.push([outcome, id])
  const outcomes = { paid: hear('paid'), unpaid: hear('unpaid'), unsure: hear('unsure') }
  const page = { setup: () => void (payment = usePayment(kind, outcomes)), template: '<i />' }
  mount(page, { global: { provide: { [currentPage as symbol]: front.value } } })
}
const pass = (milliseconds: number) => letPass(line, milliseconds)

test.each([
  ['paid', 'true'],
  ['unsure', 'false'],
])('after the cashier (%s) the result is told once', async (outcome, paid) => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  expect(front.value!.route).toBe('pages/web-view/web-view')
  await line.server.request(front.value!.query.url!, {
    method: 'POST',
    body: new URLSearchParams({ paid }),
  })

  goBack()
  await pass(6000)
  await wake(line)
  await pass(6000)
  expect(heard).toEqual([[outcome, '1001']])
})

test.each([
  ['an order', orders, order_pay],
  ['a recharge', recharges, member_pay],
])('%s leads to the cashier also where a server writes its codes as text', async (_, kind, begins) => {
  openPage(kind)
  line.line.answers[begins] = { type: '1', channel: '8', payUrl: '/partner/cashier' }
  void payment.pay('1001')
  await line.settled()
  expect(front.value!.route).toBe('pages/web-view/web-view')
})

test('of what was cancelled nobody hears any more', async () => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  goBack()
  await pass(6000)
  expect(heard).toEqual([['unsure', '1001']])
  await payment.giveUp('1001', async () => true)
  const asked = line.sentTo(order_check).length
  await pass(6000)
  await wake(line)
  expect([heard.length, line.sentTo(order_check).length - asked]).toEqual([1, 0])
})

test('who has left while the page looks whether the money has come is asked nothing over another one', async () => {
  keepPayment('order', '1001')
  const cancel = vi.fn(async () => true)
  for (const begin of [() => payment.pay('1001'), () => payment.giveUp('1001', cancel)]) {
    openPage()
    const isDone = begin()
    openAnother('pages/logs/logs')
    await pass(1000)
    expect([await isDone, dialogs.length, cancel.mock.calls.length]).toEqual([false, 0, 0])
    goBack()
  }
})

test('what could not be cancelled may be paid, so its page goes on asking', async () => {
  openPage()
  void payment.pay('1003')
  await payment.giveUp('1003', async () => false)
  await pass(6000)
  expect(heard).toEqual([['paid', '1003']])
})

test('neither a second tap nor waking up begins anything while the server settles the payment', async () => {
  openPage()
  void payment.pay('1003')
  void payment.pay('1003')
  await pass(900)
  await wake(line)
  await pass(6000)
  expect(heard).toEqual([['paid', '1003']])
  expect(line.sentTo(order_pay)).toHaveLength(1)
  expect(line.sentTo(order_check)).toHaveLength(3)
})

test('nobody waits for a payment that could not begin', async () => {
  openPage()
  line.line.down = true
  void payment.pay('1002')
  await pass(1000)
  line.line.down = false
  await wake(line)
  await pass(6000)
  expect([heard, line.sentTo(order_check)]).toEqual([[], []])
  void payment.pay('1002')
  await pass(2000)
  expect(heard).toEqual([['paid', '1002']])
})

test.each([
  ['an order', orders, async () => '1001', order_pay],
  ['a recharge', recharges, () => answerOf('POST', recharge_create, { money: 20 }), member_pay],
])('%s whose payment nobody has seen open is not open', async (_, kind, create, begins) => {
  const id = await create()
  openPage(kind)
  let answer: (data: object) => void
  line.line.answers[begins] = new Promise((resolve) => (answer = resolve))
  void payment.pay(id)
  await vi.waitUntil(() => line.sentTo(begins).length > 0)
  goBack()
  openAnother('pages/logs/logs')
  answer!({ type: 1, channel: 8, payUrl: '/partner/cashier' })
  await pass(1000)
  expect([front.value!.route, heard, openPayment(kind.kind)]).toEqual(['pages/logs/logs', [], undefined])
})

test('a second try that the server refuses says nothing of the first', async () => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  goBack()
  await pass(6000)
  line.line.answers[order_pay] = Response.json({ code: 1, msg: '请勿重复提交' })
  void payment.pay('1001', true)
  await pass(1000)
  expect([heard, openPayment('order', '1001')]).toEqual([
    [
      ['unsure', '1001'],
      ['unpaid', '1001'],
    ],
    '1001',
  ])
})

test('a page asks for each recharge whose result isn’t known, not only for the latest', async () => {
  for (const id of [7, 8]) keepPayment('recharge', id)
  line.line.answers[member_check] = { isSuccess: false }
  openPage(recharges)
  await pass(10_000)
  expect(new Set(line.sentTo(member_check).map(({ fields }) => fields.logsId))).toEqual(new Set(['7', '8']))
})

test('who reads that an order is being paid already stays on the page until they have read it', async () => {
  openPage()
  line.line.answers = { [order_pay]: { code: 115 }, [order_check]: { isSuccess: false } }
  const ended = vi.fn()
  void payment.pay('1001').then(ended)
  await pass(4000)
  expect([dialogs.map(({ content }) => content), ended.mock.calls]).toEqual([['当前订单正在支付或30秒后重试'], []])
  dialogs[0]!.answer(true)
  await pass(100)
  expect(ended).toHaveBeenCalledWith(false)
})

test.each([
  ['an order', orders, async () => '1002'],
  ['a recharge', recharges, () => answerOf('POST', recharge_create, { money: 20 })],
])('while the checks of %s get lost nobody is told that it failed, and then how it went', async (_, kind, create) => {
  const id = await create()
  openPage(kind)
  const lost = new Response('', { status: 502 })
  line.line.answers = { [order_check]: lost, [member_check]: lost }
  void payment.pay(id)
  await line.settled()
  dialogs[0]?.answer(true)
  await pass(10_000)
  expect(heard).toEqual([['unsure', id]])
  line.line.answers = {}
  await pass(3000)
  expect(heard).toEqual([
    ['unsure', id],
    ['paid', id],
  ])
})
