import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { notice } from '@/kit/notices'
import { activePage, goBack, openPage, reLaunchTo } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { member_check, member_pay, order_check, order_pay } from '@/types/endpoints'
import { connect, signInUser } from '../../tests/support/app'
import { useFakeTime } from '../../tests/support/time'
import { balancePay, payAppOrder, payOrder, paySuccess, type OnResult } from './paymentCallbacks'
import { extendNew, remainder } from './route'

const letPass = useFakeTime()
let line: ReturnType<typeof connect>
const onResult = vi.fn<OnResult>()

beforeEach(() => {
  line = connect()
  signInUser()
  reLaunchTo('pages/about/about')
})
afterEach(() => void onResult.mockReset())

const pass = (milliseconds: number) => letPass(line, milliseconds)
/** Submits the cashier page: paid or cancelled. */
const answerCashier = (address: string, paid: boolean) =>
  line.server.request(address, { method: 'POST', body: new URLSearchParams({ paid: String(paid) }) })

test.each([
  ['at once', '1002', 1],
  ['at the third status check', '1003', 3],
])('reports an order paid from the balance as paid %s', async (_, order, checks) => {
  void payOrder(order, onResult)
  await pass(5000)
  expect(onResult.mock.calls).toEqual([[true]])
  expect(line.requestsTo(order_check)).toHaveLength(checks)
})

test('opens the cashier with its full address, and reports the order as paid afterwards', async () => {
  void payOrder('1001', onResult)
  await line.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  const address = activePage.value!.query.url!
  expect(await (await line.server.request(address)).text()).toContain('268.00')

  await answerCashier(address, true)
  goBack()
  void paySuccess('1001', onResult)
  await pass(5000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('blocks a second payment while the first is open, and allows it after the first was cancelled', async () => {
  void payOrder('1001', onResult)
  await line.settled()
  const address = activePage.value!.query.url!
  goBack()
  void payOrder('1001', onResult)
  await pass(3000)
  expect(activePage.value!.route).toBe('pages/about/about')
  expect(dialogs).toMatchObject([
    { content: '当前订单正在支付或30秒后重试', confirmText: '我知道了', showCancel: false },
  ])
  dialogs[0]!.answer(true)

  await answerCashier(address, false)
  void payOrder('1001', onResult)
  await line.settled()
  expect(activePage.value!.route).toBe('pages/web-view/web-view')
  expect(onResult).not.toHaveBeenCalled()
})

/** Creates a recharge that is small enough for the payment sheet. */
async function recharge() {
  const created = vi.fn<(id?: string | number) => void>()
  remainder({ money: 20 }, created)
  await line.settled()
  return created.mock.calls[0]![0]!
}
const ways: [string, () => Promise<void>, boolean[][]][] = [
  [
    'an order in the companion mini program',
    async () => void payAppOrder('1001', 'open-id', undefined, onResult),
    [[false]],
  ],
  ['a recharge', async () => void balancePay(await recharge(), '4', 20, onResult), []],
]

test.each(ways)('leaves %s unpaid when the payment sheet is closed', async (_, start, results) => {
  await start()
  await line.settled()
  dialogs[0]!.answer(false)
  await pass(3000)
  expect(onResult.mock.calls).toEqual(results)
  expect(notice.value?.type).not.toBe('loading')
})

test.each(ways)('pays for %s in the payment sheet', async (_, start) => {
  await start()
  await line.settled()
  dialogs[0]!.answer(true)
  await pass(3000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('adds a paid recharge to the wallet balance', async () => {
  const summary = vi.fn()
  const id = await recharge()
  void balancePay(id, '4', 20, onResult)
  await line.settled()
  dialogs[0]!.answer(true)
  await pass(1000)
  expect(line.requestsTo(member_check)[0]!.fields).toEqual({ logsId: id })
  extendNew({}, summary)
  await line.settled()
  expect(summary).toHaveBeenCalledWith({ all: 148.5 })
})

test('checks a recharge by its `strategyId` when the server has settled it without a cashier', async () => {
  line.network.responses = { [member_pay]: { type: 2 }, [member_check]: { isSuccess: true } }
  void balancePay('7', '4', 20, onResult)
  await pass(100)
  expect(line.requestsTo(member_check)[0]!.fields).toEqual({ strategyId: '7' })
})

test('reports an unknown result and hides the loading indicator when there is no connection', async () => {
  await pass(2000) // until earlier toasts are gone
  line.network.isDown = true
  void paySuccess('1001', onResult)
  expect(notice.value?.type).toBe('loading')
  await pass(6000)
  expect(onResult.mock.calls).toEqual([[undefined]])
  expect(notice.value).toBeUndefined()
})

test('reports an order as paid when the server refuses a second payment for it', async () => {
  void payOrder('1002', () => {})
  await pass(1000)
  void payOrder('1002', onResult)
  await pass(1000)
  expect(onResult.mock.calls).toEqual([[true]])
})

test('reports an unknown result when the server refuses a payment and the status check gets no response', async () => {
  line.network.responses = { [order_pay]: Response.json({ code: 1, msg: '该订单已支付' }) }
  line.network.droppedPath = order_check
  void payOrder('1002', onResult)
  await pass(1000)
  expect(onResult.mock.calls).toEqual([[undefined]])
})

test('stops checking a payment when the session has expired', async () => {
  setStorage('AUTH_TOKEN', 'expired')
  void paySuccess('1001', onResult)
  await pass(10_000)
  expect(line.requestsTo(order_check)).toHaveLength(1)
})

test("doesn't call back a page that is covered by another one", async () => {
  void payOrder('1003', onResult)
  await line.settled()
  openPage('pages/logs/logs')
  await pass(5000)
  expect(line.requestsTo(order_check)).toHaveLength(3)
  expect(onResult).not.toHaveBeenCalled()
})
