import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { dialogs } from '@/kit/dialogs'
import { activePage } from '@/kit/pages'
import { seller_sellerUseCoupon, seller_user_exemptCoupon } from '@/types/endpoints'

test('using coupons again after a dropped response shows the waived fees, although the server accepts coupons only once', async () => {
  const connection = connect()
  signInUser('13800000002')
  const page = await openAppWith(connection, 'supplier/settleDetail/settleDetail')
  await page.press('待结算')
  await page.press('预计收益详情')
  const orderId = Number(
    page.app
      .find('.earning a')
      .attributes('href')!
      .match(/id=(\d+)/)![1],
  )
  await page.press('免除')
  await page.press(/^卖家手续费免除券/)

  // The request arrives, but its response is dropped, and the app can't check the result either.
  const [coupon] = await callServer('GET', seller_user_exemptCoupon)
  await page.press('确认使用免除券')
  await callServer('POST', seller_sellerUseCoupon, { orderId, couponIds: [coupon!.id] })
  connection.network.isDown = true
  dialogs[0]!.answer(true)
  await page.rendered()
  connection.network.isDown = false
  expect(activePage.value?.route).toBe('supplier/coupon/index')

  await page.press('确认使用免除券')
  expect(activePage.value?.route).toBe('supplier/settleDetail/settleDetail')
  expect(page.readText()).toContain('已免除手续费')
})
