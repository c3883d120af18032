import { beforeEach, expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { useFakeTime } from '../../../../tests/support/time'
import { dialogs } from '@/kit/dialogs'
import { activePage } from '@/kit/pages'
import { member_check, member_pay_v2, membership_buy, order_detail_v2, order_pay_v2 } from '@/types/endpoints'

const advanceTimeOf = useFakeTime()
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
})

const advanceTime = (milliseconds: number) => advanceTimeOf(connection, milliseconds)
/** Buys a membership, and returns the function that opens its payment page. */
async function createMembershipPayment() {
  const { id, status: payType } = await callServer('POST', membership_buy, { strategyId: 5 })
  return () => openAppWith(connection, 'topic/wxPay/index', { orderId: id, payMoney: 198, payType })
}

test("doesn't ask to pay again while a payment is being confirmed, even after a reload", async () => {
  const openPaymentPage = await createMembershipPayment()
  connection.network.responses[member_check] = { isSuccess: false }
  const page = await openPaymentPage()
  dialogs[0]!.answer(true)
  await advanceTime(10_000)
  expect(page.readText()).toContain('正在确认支付结果')
  expect(page.app.findAll('.page:not(.covered) .btn')).toEqual([])

  page.app.unmount()
  const reloadedPage = await openPaymentPage()
  await advanceTime(3000)
  expect([dialogs.length, connection.requestsTo(member_pay_v2).length]).toEqual([0, 1])
  expect(reloadedPage.readText()).toContain('正在确认支付结果')
  delete connection.network.responses[member_check]
  await advanceTime(3000)
  expect(activePage.value!.route).toBe('topic/wxPaySuccess/index')
})

test("doesn't start a second payment if the first one has succeeded although the payment sheet was closed", async () => {
  const openPaymentPage = await createMembershipPayment()
  const page = await openPaymentPage()
  // A membership has no order.
  expect(connection.requestsTo(order_detail_v2)).toEqual([])
  dialogs[0]!.answer(false)
  await advanceTime(1000)
  connection.network.responses[member_check] = { isSuccess: true }
  await page.press('重新支付')
  expect(activePage.value!.route).toBe('topic/wxPaySuccess/index')
  expect(connection.requestsTo(member_pay_v2)).toHaveLength(1)
})

test('shows the amount that the server returns for an order', async () => {
  connection.network.responses[order_detail_v2] = { payMoney: 268 }
  const page = await openAppWith(connection, 'topic/wxPay/index', { orderId: 1001 })
  expect(page.readText()).toContain('￥268.00')
  expect(connection.requestsTo(order_pay_v2)).toHaveLength(1)
})
