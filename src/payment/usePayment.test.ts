import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { useFakeTime, returnToApp } from '../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { pageInjectionKey, activePage, goBack, openPage, reLaunchTo } from '@/kit/pages'
import type { Id } from '@/types/account'
import { member_check, member_pay, order_check, order_pay, recharge_create } from '@/types/endpoints'
import { CASHIER_CHANNEL, PAYMENT_IN_PROGRESS } from '@/types/payment'
import { payableOrders } from '@/orders/orderPayment'
import { markPaymentOpen, getLatestOpenPaymentId } from './openPayments'
import { payableRecharges, usePayment } from './usePayment'

/** Orders of the sample data. */
const CASHIER_ORDER = '1001'
const BALANCE_ORDER = '1002'
/** The payment succeeds only at the third check. */
const SLOW_BALANCE_ORDER = '1003'

const advanceTime = useFakeTime()
let connection: ReturnType<typeof connect>
let payment: ReturnType<typeof usePayment>
let reports: [string, Id][]

beforeEach(() => {
  connection = connect()
  signInUser()
  reLaunchTo('pages/about/about')
})

/** Opens a page that uses `usePayment` and adds each result reported to it to `reports`. */
function openPaymentPage(payable = payableOrders) {
  reports = []
  const report = (result: string) => (id: Id) => void reports.push([result, id])
  const callbacks = { onPaid: report('paid'), onUnpaid: report('unpaid'), onUnknown: report('unknown') }
  const page = { setup: () => void (payment = usePayment(payable, callbacks)), template: '<i />' }
  mount(page, { global: { provide: { [pageInjectionKey as symbol]: activePage.value } } })
}
const passTime = (milliseconds: number) => advanceTime(connection, milliseconds)

test.each([
  ['paid', 'true'],
  ['unknown', 'false'],
])('reports the result once after the user returns from the cashier: %s', async (result, hasPaid) => {
  openPaymentPage()
  void payment.pay(CASHIER_ORDER)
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
  expect(reports).toEqual([[result, CASHIER_ORDER]])
})

test.each([
  ['an order', payableOrders, order_pay],
  ['a recharge', payableRecharges, member_pay],
])('%s opens the cashier even if the server sends its codes as strings', async (_, payable, paymentEndpoint) => {
  openPaymentPage(payable)
  connection.network.responses[paymentEndpoint] = {
    type: '1',
    channel: String(CASHIER_CHANNEL),
    payUrl: '/partner/cashier',
  }
  void payment.pay(CASHIER_ORDER)
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
})

test('stops checking a payment, and reports no more results, after its order was cancelled', async () => {
  openPaymentPage()
  void payment.pay(CASHIER_ORDER)
  await connection.settled()
  goBack()
  await passTime(6000)
  expect(reports).toEqual([['unknown', CASHIER_ORDER]])
  await payment.cancelUnpaid(CASHIER_ORDER, async () => true)
  const checkCount = connection.requestsTo(order_check).length
  await passTime(6000)
  await returnToApp(connection)
  expect([reports.length, connection.requestsTo(order_check).length - checkCount]).toEqual([1, 0])
})

test('shows no dialog and cancels nothing if the user leaves the page while an open payment is being checked', async () => {
  markPaymentOpen('order', CASHIER_ORDER)
  const cancel = vi.fn(async () => true)
  for (const action of [() => payment.pay(CASHIER_ORDER), () => payment.cancelUnpaid(CASHIER_ORDER, cancel)]) {
    openPaymentPage()
    const result = action()
    openPage('pages/logs/logs')
    await passTime(1000)
    expect([await result, dialogs.length, cancel.mock.calls.length]).toEqual([false, 0, 0])
    goBack()
  }
})

test('keeps checking the payment when cancelling the order fails', async () => {
  openPaymentPage()
  void payment.pay(SLOW_BALANCE_ORDER)
  await payment.cancelUnpaid(SLOW_BALANCE_ORDER, async () => false)
  await passTime(6000)
  expect(reports).toEqual([['paid', SLOW_BALANCE_ORDER]])
})

test('neither a second tap nor returning to the app starts another payment while one is being processed', async () => {
  openPaymentPage()
  void payment.pay(SLOW_BALANCE_ORDER)
  void payment.pay(SLOW_BALANCE_ORDER)
  await passTime(900)
  await returnToApp(connection)
  await passTime(6000)
  expect(reports).toEqual([['paid', SLOW_BALANCE_ORDER]])
  expect(connection.requestsTo(order_pay)).toHaveLength(1)
  expect(connection.requestsTo(order_check)).toHaveLength(3)
})

test("doesn't check a payment that failed to start", async () => {
  openPaymentPage()
  connection.network.isDown = true
  void payment.pay(BALANCE_ORDER)
  await passTime(1000)
  connection.network.isDown = false
  await returnToApp(connection)
  await passTime(6000)
  expect([reports, connection.requestsTo(order_check)]).toEqual([[], []])
  void payment.pay(BALANCE_ORDER)
  await passTime(2000)
  expect(reports).toEqual([['paid', BALANCE_ORDER]])
})

test.each([
  ['an order', payableOrders, async () => CASHIER_ORDER, order_pay],
  ['a recharge', payableRecharges, () => callServer('POST', recharge_create, { money: 20 }), member_pay],
])(
  "%s isn't remembered as an open payment if the user left before the cashier opened",
  async (_, payable, createItem, paymentEndpoint) => {
    const id = await createItem()
    openPaymentPage(payable)
    let respond: (data: object) => void
    connection.network.responses[paymentEndpoint] = new Promise((resolve) => (respond = resolve))
    void payment.pay(id)
    await vi.waitUntil(() => connection.requestsTo(paymentEndpoint).length > 0)
    goBack()
    openPage('pages/logs/logs')
    respond!({ type: 1, channel: CASHIER_CHANNEL, payUrl: '/partner/cashier' })
    await passTime(1000)
    expect([activePage.value!.route, reports, getLatestOpenPaymentId(payable.kind)]).toEqual([
      'pages/logs/logs',
      [],
      undefined,
    ])
  },
)

test('the first payment stays open when the server rejects a second attempt, which is reported as unpaid', async () => {
  openPaymentPage()
  void payment.pay(CASHIER_ORDER)
  await connection.settled()
  goBack()
  await passTime(6000)
  connection.network.responses[order_pay] = Response.json({ code: 1, msg: '请勿重复提交' })
  void payment.pay(CASHIER_ORDER, true /* isConfirmedUnpaid */)
  await passTime(1000)
  expect([reports, getLatestOpenPaymentId('order', CASHIER_ORDER)]).toEqual([
    [
      ['unknown', CASHIER_ORDER],
      ['unpaid', CASHIER_ORDER],
    ],
    CASHIER_ORDER,
  ])
})

test('checks every recharge with an unknown result, not only the latest', async () => {
  for (const id of [7, 8]) markPaymentOpen('recharge', id)
  connection.network.responses[member_check] = { isSuccess: false }
  openPaymentPage(payableRecharges)
  await passTime(10_000)
  expect(new Set(connection.requestsTo(member_check).map(({ fields }) => fields.logsId))).toEqual(new Set(['7', '8']))
})

test('`pay` ends only when the user has closed the message that the order is already being paid', async () => {
  openPaymentPage()
  connection.network.responses = { [order_pay]: { code: PAYMENT_IN_PROGRESS }, [order_check]: { isSuccess: false } }
  const onPayEnded = vi.fn()
  void payment.pay(CASHIER_ORDER).then(onPayEnded)
  await passTime(4000)
  expect([dialogs.map(({ content }) => content), onPayEnded.mock.calls]).toEqual([['当前订单正在支付或30秒后重试'], []])
  dialogs[0]!.answer(true)
  await passTime(100)
  expect(onPayEnded).toHaveBeenCalledWith(false)
})

test.each([
  ['an order', payableOrders, async () => BALANCE_ORDER],
  ['a recharge', payableRecharges, () => callServer('POST', recharge_create, { money: 20 })],
])(
  "doesn't report %s as failed while the payment checks fail, and reports the result afterwards",
  async (_, payable, createItem) => {
    const id = await createItem()
    openPaymentPage(payable)
    const badGateway = new Response('', { status: 502 })
    connection.network.responses = { [order_check]: badGateway, [member_check]: badGateway }
    void payment.pay(id)
    await connection.settled()
    dialogs[0]?.answer(true) // pays for the recharge in the payment sheet
    await passTime(10_000)
    expect(reports).toEqual([['unknown', id]])
    connection.network.responses = {}
    await passTime(3000)
    expect(reports).toEqual([
      ['unknown', id],
      ['paid', id],
    ])
  },
)
