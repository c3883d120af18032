import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { activePage } from '@/kit/pages'

test('after a dropped response, tapping again shows the waived fees, although an order accepts coupons only once', async () => {
  const connection = connect()
  signInUser('13800000002')
  const page = await openAppWith(connection, 'supplier/settleDetail/settleDetail')
  await page.press('待结算')
  await page.press('预计收益详情')
  await page.press('免除')
  await page.press(/^卖家手续费免除券/)
  await page.press('确认使用免除券')

  // The server accepts the coupon, but the app gets no responses.
  connection.network.droppedPath = 'all'
  dialogs[0]!.answer(true)
  await page.rendered()
  connection.network.droppedPath = undefined
  expect(activePage.value?.route).toBe('supplier/coupon/index')

  await page.press('确认使用免除券')
  expect(activePage.value?.route).toBe('supplier/settleDetail/settleDetail')
  expect(page.readText()).toContain('已免除手续费')
})
