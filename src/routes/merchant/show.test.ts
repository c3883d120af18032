import { expect, test } from 'vitest'
import { connect, show, signedIn } from '../../../tests/support/app'
import { answerOf } from '../../../tests/support/server'
import { order_confirm, store_orders, user_centre } from '@/types/endpoints'
import { OrderState } from '@/types/order'

test('goods that a colleague has handed over meanwhile are not offered again', async () => {
  const line = connect()
  signedIn('13800000003')
  const { listMerchant } = await answerOf('GET', user_centre)
  const merchantId = listMerchant![0]!.id
  const [order] = await answerOf('GET', store_orders, { page: 1, limit: 1, merchantId, state: OrderState.toPickUp })
  const page = await show(line, 'merchant/show', { merchantId, id: order!.id })
  await answerOf('POST', order_confirm, { id: order!.id, mode: '1' })
  await page.press('已提货')
  expect(page.text()).not.toContain('已提货')
})
