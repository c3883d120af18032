import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { createBarcodeVideo } from './support/barcodeVideo'
import { activePage, usePhone } from './support/browser'
import { tap } from './support/buyer'

const TRACKING_NUMBER = 'SF1234567890123'
const openPhone = usePhone(() => createBarcodeVideo(TRACKING_NUMBER))
const STAFF = '13800000003'

const waitForText = (phone: Page, text: string | RegExp) => activePage(phone).getByText(text).first().waitFor()

test('store staff ship an order with a scanned tracking number, and find a pickup order by its code', async () => {
  const phone = await openPhone('#/merchant/index', STAFF)
  await tap(phone, '确认发货')
  await tap(phone, '快递公司')
  await phone.getByRole('button', { name: '顺丰速运' }).click()
  await tap(phone, '扫描快递单号')
  await phone.waitForFunction(
    (number) => [...document.querySelectorAll('input')].some(({ value }) => value === number),
    TRACKING_NUMBER,
  )
  await tap(phone, '确定')
  await phone.getByRole('dialog').getByText(TRACKING_NUMBER).waitFor()
  await phone.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await waitForText(phone, '门店管理')

  const pickupOrder = activePage(phone).locator('li', { hasText: '待自提' }).first()
  const pickupCode = /提货码：\s*(\d+)/.exec(await pickupOrder.innerText())![1]!
  await activePage(phone).getByRole('searchbox').fill(pickupCode)
  await activePage(phone).getByRole('searchbox').press('Enter')
  await waitForText(phone, '订单搜索')
  await tap(phone, '通知取件')
  await phone.getByText('通知成功').waitFor()
  await tap(phone, '已提货')
  await waitForText(phone, '已签收')
})
