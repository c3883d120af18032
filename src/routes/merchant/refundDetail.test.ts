import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { orderRefund_sell_page, refund_apply, refund_history } from '@/types/endpoints'
import { RefundState } from '@/types/refund'

const signInSeller = () => signInUser('13800000002')

test('if an approval arrives but its response is dropped, the user can no longer send a rejection', async () => {
  const connection = connect()
  signInSeller()
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { page: 1, limit: 100 })
  const { id, orderId } = list.find(({ refundState }) => Number(refundState) === RefundState.requested)!
  const page = await openAppWith(connection, 'merchant/refundDetail', { id })
  async function decide() {
    await page.press('审核确认')
    dialogs[0]!.answer(true)
    await page.rendered()
  }
  await page.press('售后审核')
  // Simulates an approval that reaches the server without a response: the test sends it, and the app's own request fails.
  await callServer('GET', refund_apply, { id, orderId, checkState: 1 })
  connection.network.isDown = true
  await decide()
  connection.network.isDown = false
  expect(page.readText()).toContain('审核确认')

  await page.press('拒绝')
  await decide()
  // Both approvals, but no rejection.
  expect(connection.requestsTo(refund_apply).map(({ fields }) => fields.checkState)).toEqual(['1', '1'])
  expect(page.readText()).not.toContain('售后待审核')
  expect(page.readText()).not.toContain('审核确认')
})

test('if a colleague approves a refund first, a failed rejection is reported as failed', async () => {
  const connection = connect()
  signInSeller()
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { page: 1, limit: 100 })
  const { id, orderId } = list.find(({ refundState }) => Number(refundState) === RefundState.requested)!
  const page = await openAppWith(connection, 'merchant/refundDetail', { id })
  await page.press('售后审核')
  await page.press('拒绝')
  // The colleague's approval.
  await callServer('GET', refund_apply, { id, orderId, checkState: 1 })
  connection.network.responses[refund_apply] = new Response('', { status: 504 })
  await page.press('审核确认')
  dialogs[0]!.answer(true)
  await page.rendered()
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  expect(page.readText()).not.toContain('售后待审核')
})

test('when the seller refuses to pay a refund, the order shows 退款失败 and keeps its previous progress', async () => {
  const connection = connect()
  signInSeller()
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { page: 1, limit: 100 })
  const { id, orderId } = list.find(({ refundState }) => Number(refundState) === RefundState.toPay)!
  const page = await openAppWith(connection, 'merchant/refundDetail', { id })
  await page.press('退款审核')
  await page.press('拒绝')
  await page.press('确认')
  dialogs[0]!.answer(true)
  await page.rendered()
  const { dto } = await callServer('GET', refund_history, { orderId })
  expect(dto?.at(-1)).toMatchObject({ remarks: '拒绝退款', userName: '卖家' })

  const order = await openAppWith(connection, 'supplier/orderDet/orderDet', { id: orderId })
  expect(order.readText()).toContain('退款失败')
  expect(order.app.find('.page:not(.covered) .progress .on').text()).toBe('已完成')
})
