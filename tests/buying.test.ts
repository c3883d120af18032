import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Coupon } from '../src/types/coupon'
import { activePage, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, saveAddress, fetchOrders, submitOrder, tap, readAmountDue } from './support/buyer'

const openPhone = usePhone()
async function openPhoneAsNewBuyer(mobile: string, link?: string, stored?: Parameters<typeof openPhone>[2]) {
  const phone = await openPhone(link, mobile, stored)
  await saveAddress(phone, mobile)
  return phone
}

/** Claims a coupon that is valid for small orders. */
async function claimCoupon(phone: Page, mobile: string) {
  const offers = await callApi<Coupon[]>(phone, mobile, '/api/coupon/list?page=1&limit=20')
  const coupon = offers.find((it) => it.couponType === 3 && Number(it.couponFull) < 30)!
  await callApi(phone, mobile, '/api/coupon/receive', { id: String(coupon.id) })
}

const parseAmount = (text: string) => Number(text.replace(/[^\d.]/g, ''))

/**
 * Checks the amount in three places: the server's data, the order list (goods minus discount) and the order's detail
 * page.
 */
async function expectSameAmount(phone: Page, mobile: string, amount: number) {
  const [order] = await fetchOrders(phone, mobile)
  expect(Number(order!.payMoney) + Number(order!.balancePayMoney ?? 0)).toBeCloseTo(amount, 2)
  await phone.evaluate(() => (location.hash = '#/mine/order/order'))
  const row = activePage(phone).locator('li', { hasText: '商品总金额' }).first()
  // `innerText` is empty until the browser has rendered the rows, so use `textContent`.
  const [total, discount = '0'] = (await row.textContent())!.match(/(?<=(商品总金额|优惠金额)：?\s*￥)[\d.]+/g)!
  expect(Number(total) - Number(discount)).toBeCloseTo(amount, 2)
  await row.locator('[href*="orderDet"]').first().click()
  await activePage(phone)
    .getByText(`￥${amount.toFixed(2)}`)
    .first()
    .waitFor()
}

test('buys a product directly and pays for it from the balance', async () => {
  const mobile = '13800000001'
  const phone = await openPhone('#/product/detail/detail?id=53', mobile)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await expect.poll(() => readAmountDue(phone)).toMatch(/￥0$/)
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  const [order] = await fetchOrders(phone, mobile)
  await expectSameAmount(phone, mobile, Number(order!.balancePayMoney))
})

test('checks out one of two suppliers in the cart with a coupon, and leaves the other one in the cart', async () => {
  const mobile = '13911110001'
  const phone = await openPhoneAsNewBuyer(mobile)
  for (const productId of ['6', '53'])
    await callApi(phone, mobile, '/api/purchase/cart', { productId, merchantId: '1', quantity: '1' })
  await claimCoupon(phone, mobile)

  await phone.evaluate(() => (location.hash = '#/pages/cart/cart'))
  await activePage(phone).locator('.sec li .tick').last().click()
  await tap(phone, /去结算/)
  const amountBefore = parseAmount(await readAmountDue(phone))
  await activePage(phone)
    .getByRole('button', { name: /^优惠券/ })
    .click()
  await activePage(phone).locator('.ticket:not(.unusable)').first().click()
  await expect.poll(async () => parseAmount(await readAmountDue(phone))).toBeLessThan(amountBefore)
  const amount = parseAmount(await readAmountDue(phone))
  await submitOrder(phone)
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  await expectSameAmount(phone, mobile, amount)
  expect(await callApi(phone, mobile, '/api/purchase/count?purchaseType=1')).toBe(1)
})

/**
 * Taps a button twice, 250 ms apart and at slightly different positions. Both taps are dispatched in the page, because
 * Playwright may be too slow for the second one on a busy machine.
 */
async function tapTwice(phone: Page, name: string | RegExp) {
  const button = activePage(phone).getByRole('button', { name }).last()
  // Use `hover` instead of a trial click: the app also registers trial clicks, and would ignore the first real tap as a
  // repeated one.
  await button.hover()
  await phone.locator('body:not(.ignoring-second-taps)').waitFor({ state: 'attached' })
  await button.evaluate(async (it) => {
    function dispatchTap(clientX: number, clientY: number) {
      let target = document.elementFromPoint(clientX, clientY)
      if (target instanceof HTMLIFrameElement) {
        const { left, top } = target.getBoundingClientRect()
        target = target.contentDocument!.elementFromPoint(clientX - left, clientY - top)
      }
      target?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }))
    }
    document.body.dataset.hasty = ''
    const { left, top, width, height } = it.getBoundingClientRect()
    dispatchTap(left + width / 2, top + height / 2)
    await new Promise((resolve) => setTimeout(resolve, 250))
    dispatchTap(left + width / 2 + 8, top + height / 2 + 5)
  })
  await phone.waitForTimeout(600)
}

test('double taps skip no page on the way to the cashier, and create only one order', async () => {
  const mobile = '13911110004'
  const phone = await openPhoneAsNewBuyer(mobile, '#/product/detail/detail?id=53', { isAgreeXz: false })
  await claimCoupon(phone, mobile)
  const readTitle = () => activePage(phone).locator('.nav h1').innerText()
  const sheet = activePage(phone).getByRole('dialog')

  await tapTwice(phone, '立即购买')
  expect(await sheet.getAttribute('aria-label')).toBe('选择规格')
  await tapTwice(phone, '立即购买')
  await expect.poll(readTitle).toBe('确认订单')
  await tapTwice(phone, /^优惠券/)
  await tapTwice(phone, '不使用优惠券')
  await expect.poll(readTitle).toBe('确认订单')
  expect(await sheet.count()).toBe(0)

  await tapTwice(phone, '提交订单')
  await sheet.getByRole('checkbox').click()
  await tapTwice(phone, '确认')
  expect(await fetchOrders(phone, mobile)).toHaveLength(0)
  await tapTwice(phone, '提交订单')
  await phone.frameLocator('iframe').getByRole('button', { name: '支付' }).waitFor()
  expect((await fetchOrders(phone, mobile)).map((it) => it.state)).toEqual([1])
})

test('buys a product for pickup at a store', async () => {
  const mobile = '13911110002'
  const phone = await openPhoneAsNewBuyer(mobile, '#/product/detail/detail?id=53')
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await activePage(phone).getByRole('radio', { name: '自提' }).click()
  await activePage(phone).getByPlaceholder('请填写姓名').fill('唱片爱好者')
  const amount = parseAmount(await readAmountDue(phone))
  await submitOrder(phone)
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  await expectSameAmount(phone, mobile, amount)
  expect((await fetchOrders(phone, mobile))[0]!.mode).toBe(1)
})

test('an order whose payment was cancelled can be paid from the order list; repeated taps create one order', async () => {
  const mobile = '13911110003'
  const phone = await openPhoneAsNewBuyer(mobile, '#/product/detail/detail?id=53')
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await readAmountDue(phone)
  let sendOrder = () => {}
  const secondTap = new Promise<void>((resolve) => (sendOrder = resolve))
  await phone.route('**/api/order/saveForVk', async (route) => {
    await secondTap
    await route.continue()
  })
  const orderRequest = phone.waitForRequest('**/api/order/saveForVk')
  await submitOrder(phone)
  await orderRequest
  await activePage(phone).getByRole('button', { name: '提交订单' }).click({ force: true })
  sendOrder()
  await tapInCashierFrame(phone, '取消')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('正在确认支付结果').waitFor()
  expect(await fetchOrders(phone, mobile)).toHaveLength(1)

  await phone.evaluate(() => (location.hash = '#/mine/order/order'))
  await tap(phone, '立即付款')
  await phone.getByRole('button', { name: '继续支付' }).click()
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  expect((await fetchOrders(phone, mobile)).map((it) => it.state)).not.toContain(1)
})
