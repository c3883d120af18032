import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage, reLaunchTo } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { member_check, member_pay, order_check, order_pay } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { useFakeTime } from '../../tests/support/time'
import { balancePay, payAppOrder, payOrder, paySuccess, type OnResult } from './paymentCallbacks'
import { extendNew, remainder } from './route'

const advanceTime = useFakeTime()
let connection: ReturnType<typeof connect>
const onResult = vi.fn<OnResult>()

beforeEach(() => {
  connection = connect()
  signInUser()
  reLaunchTo('pages/about/about')
})
afterEach(() => void onResult.mockReset())

const passTime = (milliseconds: number) => advanceTime(connection, milliseconds)
/** Submits the cashier page: paid or cancelled. */
const submitCashier = (cashierUrl: string, isPaid: boolean) =>
  connection.server.request(cashierUrl, { method: 'POST', body: new URLSearchParams({ paid: String(isPaid) }) })

test.each([
  ['at once', '1002', 1],
  ['at the third status check', '1003', 3],
])('reports an order paid from the balance as paid %s', async (_, orderId, checkCount) => {
  void payOrder(orderId, onResult)
  await passTime(5000)
  expect(onResult.mock.calls).toEqual([[true]])
  expect(connection.requestsTo(order_check)).toHaveLength(checkCount)
})

test('opens the cashier with its full address, and reports the order as paid afterwards', async () => {
  void payOrder('1001', onResult)
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  const address = activePage.value!.query.url!
  expect(await (await connection.server.request(address)).text()).toContain('268.00')

  await submitCashier(address, true)
  goBack()
  void paySuccess('1001', onResult)
  await passTime(5000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('blocks a second payment while the first is open, and allows it after the first was cancelled', async () => {
  void payOrder('1001', onResult)
  await connection.settled()
  const address = activePage.value!.query.url!
  goBack()
  void payOrder('1001', onResult)
  await passTime(3000)
  expect(activePage.value!.route).toBe('pages/about/about')
  expect(dialogs).toMatchObject([
    { content: '当前订单正在支付或30秒后重试', confirmText: '我知道了', showCancel: false },
  ])
  dialogs[0]!.answer(true)

  await submitCashier(address, false)
  void payOrder('1001', onResult)
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  expect(onResult).not.toHaveBeenCalled()
})

/** Creates a recharge that is small enough for the payment sheet. */
async function createRecharge() {
  const onCreated = vi.fn<(id?: string | number) => void>()
  remainder({ money: 20 }, onCreated)
  await connection.settled()
  return onCreated.mock.calls[0]![0]!
}
const sheetPayments: [string, () => Promise<void>, boolean[][]][] = [
  [
    'an order in the companion mini program',
    async () => void payAppOrder('1001', 'open-id', undefined, onResult),
    [[false]],
  ],
  ['a recharge', async () => void balancePay(await createRecharge(), '4', 20, onResult), []],
]

test.each(sheetPayments)(
  'leaves %s unpaid when the payment sheet is closed',
  async (_, startPayment, expectedResults) => {
    await startPayment()
    await connection.settled()
    dialogs[0]!.answer(false)
    await passTime(3000)
    expect(onResult.mock.calls).toEqual(expectedResults)
    expect(toast.value?.type).not.toBe('loading')
  },
)

test.each(sheetPayments)('pays for %s in the payment sheet', async (_, startPayment) => {
  await startPayment()
  await connection.settled()
  dialogs[0]!.answer(true)
  await passTime(3000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('adds a paid recharge to the wallet balance', async () => {
  const onSummary = vi.fn()
  const id = await createRecharge()
  void balancePay(id, '4', 20, onResult)
  await connection.settled()
  dialogs[0]!.answer(true)
  await passTime(1000)
  expect(connection.requestsTo(member_check)[0]!.fields).toEqual({ logsId: id })
  extendNew({}, onSummary)
  await connection.settled()
  expect(onSummary).toHaveBeenCalledWith({ all: 148.5 })
})

test('checks a recharge by its `strategyId` when the server has settled it without a cashier', async () => {
  connection.network.responses = { [member_pay]: { type: 2 }, [member_check]: { isSuccess: true } }
  void balancePay('7', '4', 20, onResult)
  await passTime(100)
  expect(connection.requestsTo(member_check)[0]!.fields).toEqual({ strategyId: '7' })
})

test('reports an unknown result and hides the loading indicator when there is no connection', async () => {
  await passTime(2000) // until earlier toasts are gone
  connection.network.isDown = true
  void paySuccess('1001', onResult)
  expect(toast.value?.type).toBe('loading')
  await passTime(6000)
  expect(onResult.mock.calls).toEqual([[undefined]])
  expect(toast.value).toBeUndefined()
})

test('reports an order as paid when the server refuses a second payment for it', async () => {
  void payOrder('1002', () => {})
  await passTime(1000)
  void payOrder('1002', onResult)
  await passTime(1000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('reports an unknown result when the server refuses a payment and the status check gets no response', async () => {
  connection.network.responses = { [order_pay]: Response.json({ code: 1, msg: '该订单已支付' }) }
  connection.network.droppedPath = order_check
  void payOrder('1002', onResult)
  await passTime(1000)
  expect(onResult.mock.calls).toEqual([[undefined]])
})

test('stops checking a payment when the session has expired', async () => {
  setStorage('AUTH_TOKEN', 'expired')
  void paySuccess('1001', onResult)
  await passTime(10_000)
  expect(connection.requestsTo(order_check)).toHaveLength(1)
})

test("doesn't call back a page that is covered by another one", async () => {
  void payOrder('1003', onResult)
  await connection.settled()
  openPage('pages/logs/logs')
  await passTime(5000)
  expect(connection.requestsTo(order_check)).toHaveLength(3)
  expect(onResult).not.toHaveBeenCalled()
})
