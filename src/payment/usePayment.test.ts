import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { useFakeTime, returnToApp } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { pageInjectionKey, activePage, goBack, openPage, reLaunchTo } from '@/kit/pages'
import type { Id } from '@/types/account'
import { member_check, member_pay, order_check, order_pay, recharge_create } from '@/types/endpoints'
import { payableOrders } from '@/orders/orderPayment'
import { markPaymentOpen, getLatestOpenPaymentId } from './openPayments'
import { payableRecharges, usePayment } from './usePayment'

const advanceTime = useFakeTime()
let connection: ReturnType<typeof connect>
let payment: ReturnType<typeof usePayment>
let reports: [string, Id][]

beforeEach(() => {
  connection = connect()
  signInUser()
  reLaunchTo('pages/about/about')
})

function openPaymentPage(kind = payableOrders) {
  reports = []
  const report = (outcome: string) => (id: Id) => void reports.push([outcome, id])
  const outcomes = { onPaid: report('paid'), onUnpaid: report('unpaid'), onUnknown: report('unsure') }
  const page = { setup: () => void (payment = usePayment(kind, outcomes)), template: '<i />' }
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
}
const passTime = (milliseconds: number) => advanceTime(connection, milliseconds)

test.each([
  ['paid', 'true'],
  ['unsure', 'false'],
])('reports the payment result once after the cashier page: %s', async (outcome, hasPaid) => {
  openPaymentPage()
  void payment.pay('1001')
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  await connection.server.request(activePage.value!.query.url!, {
    method: 'POST',
    body: new URLSearchParams({ paid: hasPaid }),
  })

  goBack()
  await passTime(6000)
  await returnToApp(connection)
  await passTime(6000)
  expect(reports).toEqual([[outcome, '1001']])
})

test.each([
  ['an order', payableOrders, order_pay],
  ['a recharge', payableRecharges, member_pay],
])('%s opens the cashier even if the server sends its codes as strings', async (_, kind, paymentEndpoint) => {
  openPaymentPage(kind)
  connection.network.responses[paymentEndpoint] = { type: '1', channel: '8', payUrl: '/partner/cashier' }
  void payment.pay('1001')
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
})

test('stops checking and reporting a payment after its order was cancelled', async () => {
  openPaymentPage()
  void payment.pay('1001')
  await connection.settled()
  goBack()
  await passTime(6000)
  expect(reports).toEqual([['unsure', '1001']])
  await payment.cancelUnpaid('1001', async () => true)
  const checkCount = connection.requestsTo(order_check).length
  await passTime(6000)
  await returnToApp(connection)
  expect([reports.length, connection.requestsTo(order_check).length - checkCount]).toEqual([1, 0])
})

test('shows no dialog and cancels nothing if the user leaves the page while an open payment is being checked', async () => {
  markPaymentOpen('order', '1001')
  const cancel = vi.fn(async () => true)
  for (const action of [() => payment.pay('1001'), () => payment.cancelUnpaid('1001', cancel)]) {
    openPaymentPage()
    const hasStarted = action()
    openPage('pages/logs/logs')
    await passTime(1000)
    expect([await hasStarted, dialogs.length, cancel.mock.calls.length]).toEqual([false, 0, 0])
    goBack()
  }
})

test('keeps checking the payment when cancelling the order fails', async () => {
  openPaymentPage()
  void payment.pay('1003')
  await payment.cancelUnpaid('1003', async () => false)
  await passTime(6000)
  expect(reports).toEqual([['paid', '1003']])
})

test('neither a second tap nor returning to the app starts another payment while one is being processed', async () => {
  openPaymentPage()
  void payment.pay('1003')
  void payment.pay('1003')
  await passTime(900)
  await returnToApp(connection)
  await passTime(6000)
  expect(reports).toEqual([['paid', '1003']])
  expect(connection.requestsTo(order_pay)).toHaveLength(1)
  expect(connection.requestsTo(order_check)).toHaveLength(3)
})

test("doesn't check a payment that failed to start", async () => {
  openPaymentPage()
  connection.network.isDown = true
  void payment.pay('1002')
  await passTime(1000)
  connection.network.isDown = false
  await returnToApp(connection)
  await passTime(6000)
  expect([reports, connection.requestsTo(order_check)]).toEqual([[], []])
  void payment.pay('1002')
  await passTime(2000)
  expect(reports).toEqual([['paid', '1002']])
})

test.each([
  ['an order', payableOrders, async () => '1001', order_pay],
  ['a recharge', payableRecharges, () => callServer('POST', recharge_create, { money: 20 }), member_pay],
])(
  "%s isn't remembered as an open payment if the user left before the cashier opened",
  async (_, kind, createItem, begins) => {
    const id = await createItem()
    openPaymentPage(kind)
    let respond: (data: object) => void
    connection.network.responses[begins] = new Promise((resolve) => (respond = resolve))
    void payment.pay(id)
    await vi.waitUntil(() => connection.requestsTo(begins).length > 0)
    goBack()
    openPage('pages/logs/logs')
    respond!({ type: 1, channel: 8, payUrl: '/partner/cashier' })
    await passTime(1000)
    expect([activePage.value!.route, reports, getLatestOpenPaymentId(kind.kind)]).toEqual([
      'pages/logs/logs',
      [],
      undefined,
    ])
  },
)

test('keeps the first payment open when the server rejects a second attempt', async () => {
  openPaymentPage()
  void payment.pay('1001')
  await connection.settled()
  goBack()
  await passTime(6000)
  connection.network.responses[order_pay] = Response.json({ code: 1, msg: '请勿重复提交' })
  void payment.pay('1001', true)
  await passTime(1000)
  expect([reports, getLatestOpenPaymentId('order', '1001')]).toEqual([
    [
      ['unsure', '1001'],
      ['unpaid', '1001'],
    ],
    '1001',
  ])
})

test('checks every recharge with an unknown result, not only the latest', async () => {
  for (const id of [7, 8]) markPaymentOpen('recharge', id)
  connection.network.responses[member_check] = { isSuccess: false }
  openPaymentPage(payableRecharges)
  await passTime(10_000)
  expect(new Set(connection.requestsTo(member_check).map(({ fields }) => fields.logsId))).toEqual(new Set(['7', '8']))
})

test('stays on the page until the user closes the message that the order is already being paid', async () => {
  openPaymentPage()
  connection.network.responses = { [order_pay]: { code: 115 }, [order_check]: { isSuccess: false } }
  const onEnded = vi.fn()
  void payment.pay('1001').then(onEnded)
  await passTime(4000)
  expect([dialogs.map(({ content }) => content), onEnded.mock.calls]).toEqual([['当前订单正在支付或30秒后重试'], []])
  dialogs[0]!.answer(true)
  await passTime(100)
  expect(onEnded).toHaveBeenCalledWith(false)
})

test.each([
  ['an order', payableOrders, async () => '1002'],
  ['a recharge', payableRecharges, () => callServer('POST', recharge_create, { money: 20 })],
])(
  "doesn't report %s as failed while the payment checks fail, and reports the result afterwards",
  async (_, kind, createItem) => {
    const id = await createItem()
    openPaymentPage(kind)
    const badGateway = new Response('', { status: 502 })
    connection.network.responses = { [order_check]: badGateway, [member_check]: badGateway }
    void payment.pay(id)
    await connection.settled()
    dialogs[0]?.answer(true)
    await passTime(10_000)
    expect(reports).toEqual([['unsure', id]])
    connection.network.responses = {}
    await passTime(3000)
    expect(reports).toEqual([
      ['unsure', id],
      ['paid', id],
    ])
  },
)
