import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { useFakeTime, returnToApp } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { pageInjectionKey, activePage, goBack, openPage as openAnother, reLaunchTo } from '@/kit/pages'
import type { Id } from '@/types/account'
import { member_check, member_pay, order_check, order_pay, recharge_create } from '@/types/endpoints'
import { payableOrders } from '@/orders/orderPayment'
import { markPaymentOpen, latestOpenPaymentId } from './openPayments'
import { recharges, usePayment } from './usePayment'

const letPass = useFakeTime()
let line: ReturnType<typeof connect>
let payment: ReturnType<typeof usePayment>
let heard: [string, Id][]

beforeEach(() => {
  line = connect()
  signInUser()
  reLaunchTo('pages/about/about')
})

function openPage(kind = payableOrders) {
  heard = []
  const hear = (outcome: string) => (id: Id) => void heard.push([outcome, id])
  const outcomes = { onPaid: hear('paid'), onUnpaid: hear('unpaid'), onUnknown: hear('unsure') }
  const page = { setup: () => void (payment = usePayment(kind, outcomes)), template: '<i />' }
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
}
const pass = (milliseconds: number) => letPass(line, milliseconds)

test.each([
  ['paid', 'true'],
  ['unsure', 'false'],
])('reports the payment result once after the cashier page: %s', async (outcome, paid) => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  await line.server.request(activePage.value!.query.url!, {
    method: 'POST',
    body: new URLSearchParams({ paid }),
  })

  goBack()
  await pass(6000)
  await returnToApp(line)
  await pass(6000)
  expect(heard).toEqual([[outcome, '1001']])
})

test.each([
  ['an order', payableOrders, order_pay],
  ['a recharge', recharges, member_pay],
])('%s opens the cashier even if the server sends its codes as strings', async (_, kind, begins) => {
  openPage(kind)
  line.network.responses[begins] = { type: '1', channel: '8', payUrl: '/partner/cashier' }
  void payment.pay('1001')
  await line.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
})

test('stops checking and reporting a payment after its order was cancelled', async () => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  goBack()
  await pass(6000)
  expect(heard).toEqual([['unsure', '1001']])
  await payment.cancelUnpaid('1001', async () => true)
  const asked = line.requestsTo(order_check).length
  await pass(6000)
  await returnToApp(line)
  expect([heard.length, line.requestsTo(order_check).length - asked]).toEqual([1, 0])
})

test('shows no dialog and cancels nothing if the user leaves the page while an open payment is being checked', async () => {
  markPaymentOpen('order', '1001')
  const cancel = vi.fn(async () => true)
  for (const begin of [() => payment.pay('1001'), () => payment.cancelUnpaid('1001', cancel)]) {
    openPage()
    const isDone = begin()
    openAnother('pages/logs/logs')
    await pass(1000)
    expect([await isDone, dialogs.length, cancel.mock.calls.length]).toEqual([false, 0, 0])
    goBack()
  }
})

test('keeps checking the payment when cancelling the order fails', async () => {
  openPage()
  void payment.pay('1003')
  await payment.cancelUnpaid('1003', async () => false)
  await pass(6000)
  expect(heard).toEqual([['paid', '1003']])
})

test('neither a second tap nor returning to the app starts another payment while one is being processed', async () => {
  openPage()
  void payment.pay('1003')
  void payment.pay('1003')
  await pass(900)
  await returnToApp(line)
  await pass(6000)
  expect(heard).toEqual([['paid', '1003']])
  expect(line.requestsTo(order_pay)).toHaveLength(1)
  expect(line.requestsTo(order_check)).toHaveLength(3)
})

test("doesn't check a payment that failed to start", async () => {
  openPage()
  line.network.isDown = true
  void payment.pay('1002')
  await pass(1000)
  line.network.isDown = false
  await returnToApp(line)
  await pass(6000)
  expect([heard, line.requestsTo(order_check)]).toEqual([[], []])
  void payment.pay('1002')
  await pass(2000)
  expect(heard).toEqual([['paid', '1002']])
})

test.each([
  ['an order', payableOrders, async () => '1001', order_pay],
  ['a recharge', recharges, () => callServer('POST', recharge_create, { money: 20 }), member_pay],
])(
  "%s isn't remembered as an open payment if the user left before the cashier opened",
  async (_, kind, create, begins) => {
    const id = await create()
    openPage(kind)
    let answer: (data: object) => void
    line.network.responses[begins] = new Promise((resolve) => (answer = resolve))
    void payment.pay(id)
    await vi.waitUntil(() => line.requestsTo(begins).length > 0)
    goBack()
    openAnother('pages/logs/logs')
    answer!({ type: 1, channel: 8, payUrl: '/partner/cashier' })
    await pass(1000)
    expect([activePage.value!.route, heard, latestOpenPaymentId(kind.kind)]).toEqual(['pages/logs/logs', [], undefined])
  },
)

test('keeps the first payment open when the server rejects a second attempt', async () => {
  openPage()
  void payment.pay('1001')
  await line.settled()
  goBack()
  await pass(6000)
  line.network.responses[order_pay] = Response.json({ code: 1, msg: '请勿重复提交' })
  void payment.pay('1001', true)
  await pass(1000)
  expect([heard, latestOpenPaymentId('order', '1001')]).toEqual([
    [
      ['unsure', '1001'],
      ['unpaid', '1001'],
    ],
    '1001',
  ])
})

test('checks every recharge with an unknown result, not only the latest', async () => {
  for (const id of [7, 8]) markPaymentOpen('recharge', id)
  line.network.responses[member_check] = { isSuccess: false }
  openPage(recharges)
  await pass(10_000)
  expect(new Set(line.requestsTo(member_check).map(({ fields }) => fields.logsId))).toEqual(new Set(['7', '8']))
})

test('stays on the page until the user closes the message that the order is already being paid', async () => {
  openPage()
  line.network.responses = { [order_pay]: { code: 115 }, [order_check]: { isSuccess: false } }
  const ended = vi.fn()
  void payment.pay('1001').then(ended)
  await pass(4000)
  expect([dialogs.map(({ content }) => content), ended.mock.calls]).toEqual([['当前订单正在支付或30秒后重试'], []])
  dialogs[0]!.answer(true)
  await pass(100)
  expect(ended).toHaveBeenCalledWith(false)
})

test.each([
  ['an order', payableOrders, async () => '1002'],
  ['a recharge', recharges, () => callServer('POST', recharge_create, { money: 20 })],
])(
  "doesn't report %s as failed while the payment checks fail, and reports the result afterwards",
  async (_, kind, create) => {
    const id = await create()
    openPage(kind)
    const lost = new Response('', { status: 502 })
    line.network.responses = { [order_check]: lost, [member_check]: lost }
    void payment.pay(id)
    await line.settled()
    dialogs[0]?.answer(true)
    await pass(10_000)
    expect(heard).toEqual([['unsure', id]])
    line.network.responses = {}
    await pass(3000)
    expect(heard).toEqual([
      ['unsure', id],
      ['paid', id],
    ])
  },
)
