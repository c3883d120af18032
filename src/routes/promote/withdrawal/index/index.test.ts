import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { goBack, openPage } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { withdraw } from '@/types/endpoints'
import { callServer } from '../../../../../tests/support/server'

const ROUTE = 'promote/withdrawal/index/index'
const DISTRIBUTOR_PHONE = '13800000005'

test("doesn't submit a second withdrawal if the user reopens the page while the first is in flight", async () => {
  const connection = connect()
  signInUser(DISTRIBUTOR_PHONE)
  const { app, readText, tap, press } = await openAppWith(connection, ROUTE)
  const countWithdrawalRequests = () => connection.requestsTo(withdraw).length
  let respond = () => {}
  connection.network.responses[withdraw] = new Promise<void>((resolve) => (respond = resolve))

  await press('全部提现')
  await tap(/^提现$/)
  await expect.poll(countWithdrawalRequests).toBe(1)
  goBack()
  openPage(ROUTE)
  await expect.poll(readText).toContain('正在确认')
  await expect.poll(() => app.find('.page:not(.covered) .amount-field button').exists()).toBe(true)
  await tap('全部提现')
  await tap(/^提现$/)
  respond()
  await connection.settled()
  await expect.poll(readText, { timeout: 5000 }).not.toContain('正在确认')
  expect(countWithdrawalRequests()).toBe(1)
})

test('warns before a second withdrawal while the first is unconfirmed, and cancels the second if the first has arrived', async () => {
  const connection = connect()
  signInUser(DISTRIBUTOR_PHONE)
  const { readText, press, rendered } = await openAppWith(connection, ROUTE)
  const withdrawAll = async () => {
    await press('全部提现')
    await press(/^提现$/)
  }
  connection.network.responses[withdraw] = new Response('', { status: 502 })
  await withdrawAll()
  expect(readText()).toContain('正在确认')
  goBack()
  openPage(ROUTE)
  await rendered()
  await withdrawAll()
  expect(dialogs[0]!.content).toContain('重复提交可能会提现两次')
  dialogs[0]!.answer(false)
  await rendered()
  expect(connection.requestsTo(withdraw)).toHaveLength(1)

  // The first request arrives late.
  delete connection.network.responses[withdraw]
  await callServer('POST', withdraw, connection.requestsTo(withdraw)[0]!.fields)
  await withdrawAll()
  dialogs[0]!.answer(true)
  await rendered()
  expect(toast.value?.message).toContain('已受理，本次未提交')
  // The one from the app, and the late one above.
  expect(connection.requestsTo(withdraw)).toHaveLength(2)
  expect(readText()).not.toContain('正在确认')
})

test('an unconfirmed withdrawal is still pending after nine minutes, as it expires after ten', async () => {
  const connection = connect()
  signInUser(DISTRIBUTOR_PHONE)
  setStorage('openWithdrawal', { money: '12.34', since: Date.now() - 9 * 60_000 })
  expect((await openAppWith(connection, ROUTE)).readText()).toContain('正在确认')
})
