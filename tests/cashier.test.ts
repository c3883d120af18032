import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { activePage, usePhone } from './support/browser'

const openPhone = usePhone()
const waitForHeading = (phone: Page, name: string) => phone.getByRole('heading', { name }).waitFor()

test('the cashier works after a reload and waits for a delayed payment, but asks before it loads a payment page from a link', async () => {
  const phone = await openPhone('#/mine/order/order', '13800000001')
  await activePage(phone).getByRole('button', { name: '立即付款' }).first().click()
  await waitForHeading(phone, '收银台')
  await phone.reload()
  await waitForHeading(phone, '收银台')

  // Opened by a link, the cashier first shows the address of the payment page.
  const otherPhone = await openPhone(new URL(phone.url()).hash)
  const expectQuestion = async () => {
    await activePage(otherPhone).getByText(new URL(phone.url()).host).waitFor()
    expect(await otherPhone.locator('iframe').count()).toBe(0)
  }
  await expectQuestion()
  // The website with the link can lead the user away and back to it.
  await otherPhone.goto('about:blank')
  await otherPhone.evaluate(() => history.go(-2))
  await expectQuestion()
  await activePage(otherPhone).getByRole('button', { name: '打开网页' }).click()
  await otherPhone.frameLocator('iframe').getByRole('button', { name: '支付' }).waitFor()
  const paymentFrame = await otherPhone
    .locator('iframe')
    .elementHandle()
    .then((it) => it!.contentFrame())
  // The payment page must not be able to replace the app, for example with a fake sign-in form.
  await expect(paymentFrame!.evaluate(() => (top!.location.href = 'about:blank'))).rejects.toThrow(
    'permission to navigate',
  )

  await phone.frameLocator('iframe').getByRole('button', { name: '10 秒后到账' }).click()
  await waitForHeading(phone, '支付成功')
  await phone.getByRole('button', { name: '返回' }).click()
  await waitForHeading(phone, '正在确认支付结果')
  await waitForHeading(phone, '支付成功')
  // The iframe has added a history entry, which the back button must skip.
  await phone.getByRole('button', { name: '返回', exact: true }).click()
  await phone.waitForURL('**/#/pages/home/index')
  expect(await phone.locator('iframe').count()).toBe(0)
})

test('pages never show payment results, amounts or titles that come only from a link', async () => {
  const phone = await openPhone('', '13800000001')
  // Links with an invented payment result, or with 0.01 as an invented amount or title.
  for (const [link, expectedText] of [
    ['product/pay/pay?isSuccess=true', '支付结果请在订单中查看'],
    ['product/pay/pay?id=1001&money=0.01', '支付结果请在订单中查看'],
    ['topic/wxPaySuccess/index', '支付结果请在订单中查看'],
    ['topic/wxPay/index?orderId=1001&payMoney=0.01', '立即支付'],
    ['mine/logistics/logistics?id=1&fdidx=0.01', '查看物流'],
    ['mine/page/page?id=1&title=0.01', '帮助中心'],
  ] as const) {
    await phone.evaluate((to) => (location.hash = `#/${to}`), link)
    await phone.getByText(expectedText, { exact: true }).first().waitFor()
    expect(await activePage(phone).innerText()).not.toMatch(/支付成功|0\.01/)
  }
})
