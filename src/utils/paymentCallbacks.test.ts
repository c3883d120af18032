import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage, reLaunchTo } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { member_check, member_pay, order_check, order_pay } from '@/types/endpoints'
import { MEMBER_PAYMENT_STATUS } from '@/types/payment'
import { connect, signInUser } from '../../tests/support/app'
import { useFakeTime } from '../../tests/support/time'
import { balancePay, payAppOrder, payOrder, paySuccess, type OnResult } from './paymentCallbacks'
import { extendNew, remainder } from './route'

/** Sample orders of the stand-in server. */
const CASHIER_ORDER = '1001'
const BALANCE_ORDER = '1002'
/** The balance payment appears only in the third status check. */
const SLOW_BALANCE_ORDER = '1003'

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
/** Pays or cancels on the cashier page. */
const submitCashier = (cashierUrl: string, isPaid: boolean) =>
  connection.server.request(cashierUrl, { method: 'POST', body: new URLSearchParams({ paid: String(isPaid) }) })

test.each([
  ['the first', BALANCE_ORDER, 1],
  ['the third', SLOW_BALANCE_ORDER, 3],
])('reports an order paid from the balance as paid after %s status check', async (_, orderId, checkCount) => {
  void payOrder(orderId, onResult)
  await passTime(5000)
  expect(onResult.mock.calls).toEqual([[true]])
  expect(connection.requestsTo(order_check)).toHaveLength(checkCount)
})

test('opens the cashier page, and reports the order as paid after the user has paid there', async () => {
  void payOrder(CASHIER_ORDER, onResult)
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  const cashierUrl = activePage.value!.query.url!
  const cashierPage = await connection.server.request(cashierUrl)
  const orderAmount = '268.00'
  expect(await cashierPage.text()).toContain(orderAmount)

  await submitCashier(cashierUrl, true)
  goBack()
  void paySuccess(CASHIER_ORDER, onResult)
  await passTime(5000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('blocks a second payment while the first is open, and allows it after the first was cancelled', async () => {
  void payOrder(CASHIER_ORDER, onResult)
  await connection.settled()
  const cashierUrl = activePage.value!.query.url!
  goBack()
  void payOrder(CASHIER_ORDER, onResult)
  await passTime(3000)
  expect(activePage.value!.route).toBe('pages/about/about')
  expect(dialogs).toMatchObject([
    { content: '当前订单正在支付或30秒后重试', confirmText: '我知道了', showCancel: false },
  ])
  dialogs[0]!.answer(true)

  await submitCashier(cashierUrl, false)
  void payOrder(CASHIER_ORDER, onResult)
  await connection.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  expect(onResult).not.toHaveBeenCalled()
})

/** Small enough for the payment sheet: the server sends larger recharges to the cashier page. */
const RECHARGE_AMOUNT = 20
async function createRecharge() {
  const onCreated = vi.fn<(id?: string | number) => void>()
  remainder({ money: RECHARGE_AMOUNT }, onCreated)
  await connection.settled()
  return onCreated.mock.calls[0]![0]!
}
const payRecharge = (id: string | number) => void balancePay(id, MEMBER_PAYMENT_STATUS, RECHARGE_AMOUNT, onResult)

const sheetPayments: [description: string, startPayment: () => Promise<void>, resultsIfClosed: boolean[]][] = [
  [
    'an order in the companion mini program',
    async () => void payAppOrder(CASHIER_ORDER, 'open-id', undefined, onResult),
    [false],
  ],
  ['a recharge', async () => payRecharge(await createRecharge()), []],
]

test.each(sheetPayments)(
  'leaves %s unpaid when the payment sheet is closed',
  async (_, startPayment, resultsIfClosed) => {
    await startPayment()
    await connection.settled()
    dialogs[0]!.answer(false)
    await passTime(3000)
    expect(onResult.mock.calls.flat()).toEqual(resultsIfClosed)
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
  extendNew({}, onSummary)
  const id = await createRecharge()
  payRecharge(id)
  await connection.settled()
  dialogs[0]!.answer(true)
  await passTime(1000)
  expect(connection.requestsTo(member_check)[0]!.fields).toEqual({ logsId: id })
  extendNew({}, onSummary)
  await connection.settled()
  expect(onSummary.mock.calls).toEqual([[{ all: 128.5 }], [{ all: 148.5 }]])
})

test('checks a recharge by its `strategyId` when the server has settled it without a cashier', async () => {
  const settledByServer = { type: 2 }
  connection.network.responses = { [member_pay]: settledByServer, [member_check]: { isSuccess: true } }
  payRecharge('7')
  await passTime(100)
  expect(connection.requestsTo(member_check)[0]!.fields).toEqual({ strategyId: '7' })
})

test('reports an unknown result and hides the loading indicator when there is no connection to check a payment', async () => {
  await passTime(2000) // until earlier toasts are gone
  connection.network.isDown = true
  void paySuccess(CASHIER_ORDER, onResult)
  expect(toast.value?.type).toBe('loading')
  await passTime(6000)
  expect(onResult.mock.calls).toEqual([[undefined]])
  expect(toast.value).toBeUndefined()
})

test('reports an order as paid when the server refuses a second payment for it', async () => {
  void payOrder(BALANCE_ORDER, () => {})
  await passTime(1000)
  void payOrder(BALANCE_ORDER, onResult)
  await passTime(1000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('reports an unknown result when the server refuses a payment and the status check gets no response', async () => {
  connection.network.responses = { [order_pay]: Response.json({ code: 1, msg: '该订单已支付' }) }
  connection.network.droppedPath = order_check
  void payOrder(BALANCE_ORDER, onResult)
  await passTime(1000)
  expect(onResult.mock.calls).toEqual([[undefined]])
})

test('stops checking a payment when the session has expired', async () => {
  setStorage('AUTH_TOKEN', 'expired')
  void paySuccess(CASHIER_ORDER, onResult)
  await passTime(10_000)
  expect(connection.requestsTo(order_check)).toHaveLength(1)
})

test("doesn't call back a page that is covered by another one", async () => {
  void payOrder(SLOW_BALANCE_ORDER, onResult)
  await connection.settled()
  openPage('pages/logs/logs')
  await passTime(5000)
  expect(connection.requestsTo(order_check)).toHaveLength(3)
  expect(onResult).not.toHaveBeenCalled()
})
