import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { orderRefund_sell_page, refund_apply, refund_history } from '@/types/endpoints'
import { RefundState } from '@/types/refund'

test("after the response to an approval is dropped, a rejection isn't sent and the request is shown as approved", async () => {
  const connection = connect()
  signInUser('13800000002')
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { page: 1, limit: 100 })
  const { id, orderId } = list.find(({ refundState }) => Number(refundState) === RefundState.requested)!
  const page = await openAppWith(connection, 'merchant/refundDetail', { id })
  async function decide() {
    await page.press('审核确认')
    dialogs[0]!.answer(true)
    await page.rendered()
  }
  await page.press('售后审核')
  // The request arrives, but its response is dropped, and the app can't check the result either.
  await callServer('GET', refund_apply, { id, orderId, checkState: 1 })
  connection.network.isDown = true
  await decide()
  connection.network.isDown = false
  expect(page.readText()).toContain('审核确认')

  await page.press('拒绝')
  await decide()
  expect(connection.requestsTo(refund_apply).map(({ fields }) => fields.checkState)).toEqual(['1', '1'])
  expect(page.readText()).not.toContain('售后待审核')
  expect(page.readText()).not.toContain('审核确认')
})

test("a failed rejection isn't reported as done when a colleague has approved the refund meanwhile", async () => {
  const connection = connect()
  signInUser('13800000002')
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { page: 1, limit: 100 })
  const { id, orderId } = list.find(({ refundState }) => Number(refundState) === RefundState.requested)!
  const page = await openAppWith(connection, 'merchant/refundDetail', { id })
  await page.press('售后审核')
  await page.press('拒绝')
  await callServer('GET', refund_apply, { id, orderId, checkState: 1 })
  connection.network.responses[refund_apply] = new Response('', { status: 504 })
  await page.press('审核确认')
  dialogs[0]!.answer(true)
  await page.rendered()
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  expect(page.readText()).not.toContain('售后待审核')
})

test('after a rejected refund payment, the order shows 退款失败 and keeps its previous progress', async () => {
  const connection = connect()
  signInUser('13800000002')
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
