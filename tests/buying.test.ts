import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { StoredData } from '../src/kit/storage'
import { CartType } from '../src/types/cart'
import { type Coupon, CouponType } from '../src/types/coupon'
import { OrderState } from '../src/types/order'
import { DeliveryMode } from '../src/types/shop'
import { activePage, usePhone } from './support/browser'
import { callApi, tapInCashierFrame, saveAddress, fetchOrders, submitOrder, tap, readAmountDue } from './support/buyer'

const openPhone = usePhone()
/** Page of a product that costs ￥49.90. */
const PRODUCT_LINK = '#/product/detail/detail?id=53'

async function openPhoneAsNewBuyer(mobile: string, link?: string, storageEntries?: Partial<StoredData>) {
  const phone = await openPhone(link, mobile, storageEntries)
  await saveAddress(phone, mobile)
  return phone
}

/** Claims a coupon that is valid for small orders. */
async function claimCoupon(phone: Page, mobile: string) {
  const coupons = await callApi<Coupon[]>(phone, mobile, '/api/coupon/list?page=1&limit=20')
  const coupon = coupons.find((it) => it.couponType === CouponType.general && Number(it.couponFull) < 30)!
  await callApi(phone, mobile, '/api/coupon/receive', { id: String(coupon.id) })
}

const parseAmount = (text: string) => Number(text.replace(/[^\d.]/g, ''))

/**
 * Checks that the buyer's latest order has this amount in three places: the server's data, the order list (goods minus
 * discount) and the order's detail page.
 */
async function expectOrderAmount(phone: Page, mobile: string, amount: number) {
  const [order] = await fetchOrders(phone, mobile)
  expect(Number(order!.payMoney) + Number(order!.balancePayMoney ?? 0)).toBeCloseTo(amount, 2)
  await phone.evaluate(() => (location.hash = '#/mine/order/order'))
  const orderRow = activePage(phone).locator('li', { hasText: '商品总金额' }).first()
  // `innerText` is empty until the browser has rendered the rows, so use `textContent`.
  const [goodsTotal, discount = '0'] = (await orderRow.textContent())!.match(
    /(?<=(商品总金额|优惠金额)：?\s*￥)[\d.]+/g,
  )!
  expect(Number(goodsTotal) - Number(discount)).toBeCloseTo(amount, 2)
  await orderRow.locator('[href*="orderDet"]').first().click()
  await activePage(phone)
    .getByText(`￥${amount.toFixed(2)}`)
    .first()
    .waitFor()
}

test('a buyer buys a product without the cart and pays with the balance', async () => {
  const mobile = '13800000001'
  const phone = await openPhone(PRODUCT_LINK, mobile)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  // The balance covers the whole price.
  await expect.poll(() => readAmountDue(phone)).toMatch(/￥0$/)
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  const [order] = await fetchOrders(phone, mobile)
  await expectOrderAmount(phone, mobile, Number(order!.balancePayMoney))
})

test("a buyer orders one seller's goods from the cart with a coupon, and the other seller's goods stay in the cart", async () => {
  const mobile = '13911110001'
  const phone = await openPhoneAsNewBuyer(mobile)
  const productsOfTwoSellers = ['6', '53']
  for (const productId of productsOfTwoSellers)
    await callApi(phone, mobile, '/api/purchase/cart', { productId, merchantId: '1', quantity: '1' })
  await claimCoupon(phone, mobile)

  await phone.evaluate(() => (location.hash = '#/pages/cart/cart'))
  await activePage(phone).locator('.sec li .tick').last().click()
  await tap(phone, /去结算/)
  const amountWithoutCoupon = parseAmount(await readAmountDue(phone))
  await activePage(phone)
    .getByRole('button', { name: /^优惠券/ })
    .click()
  await activePage(phone).locator('.ticket:not(.unusable)').first().click()
  await expect.poll(async () => parseAmount(await readAmountDue(phone))).toBeLessThan(amountWithoutCoupon)
  const amount = parseAmount(await readAmountDue(phone))
  await submitOrder(phone)
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  await expectOrderAmount(phone, mobile, amount)
  expect(await callApi(phone, mobile, `/api/purchase/count?purchaseType=${CartType.shop}`)).toBe(1)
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
  await button.evaluate(async (element) => {
    function dispatchTap(clientX: number, clientY: number) {
      let target = document.elementFromPoint(clientX, clientY)
      if (target instanceof HTMLIFrameElement) {
        const { left, top } = target.getBoundingClientRect()
        target = target.contentDocument!.elementFromPoint(clientX - left, clientY - top)
      }
      target?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }))
    }
    // Keeps the test support from repeating taps that the app has ignored.
    document.body.dataset.keepsTapsIgnored = ''
    const { left, top, width, height } = element.getBoundingClientRect()
    dispatchTap(left + width / 2, top + height / 2)
    await new Promise((resolve) => setTimeout(resolve, 250))
    dispatchTap(left + width / 2 + 8, top + height / 2 + 5)
  })
  await phone.waitForTimeout(600)
}

test('a buyer who double-taps every button on the way to the cashier skips no step and creates one order', async () => {
  const mobile = '13911110004'
  // `isAgreeXz`: the buyer hasn't accepted the trading rules yet.
  const phone = await openPhoneAsNewBuyer(mobile, PRODUCT_LINK, { isAgreeXz: false })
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

  // The first attempt only opens the trading rules. The buyer accepts them and submits the order again.
  await tapTwice(phone, '提交订单')
  await sheet.getByRole('checkbox').click()
  await tapTwice(phone, '确认')
  expect(await fetchOrders(phone, mobile)).toHaveLength(0)
  await tapTwice(phone, '提交订单')
  await phone.frameLocator('iframe').getByRole('button', { name: '支付' }).waitFor()
  expect((await fetchOrders(phone, mobile)).map((it) => it.state)).toEqual([OrderState.unpaid])
})

test('a buyer orders a product for pickup at a store', async () => {
  const mobile = '13911110002'
  const phone = await openPhoneAsNewBuyer(mobile, PRODUCT_LINK)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await activePage(phone).getByRole('radio', { name: '自提' }).click()
  await activePage(phone).getByPlaceholder('请填写姓名').fill('唱片爱好者')
  const amount = parseAmount(await readAmountDue(phone))
  await submitOrder(phone)
  await tapInCashierFrame(phone, '支付')
  await activePage(phone).getByRole('button', { name: '返回' }).click()
  await activePage(phone).getByText('支付成功').waitFor()
  await expectOrderAmount(phone, mobile, amount)
  expect((await fetchOrders(phone, mobile))[0]!.mode).toBe(DeliveryMode.pickup)
})

test('submitting an order twice creates one order, which can be paid later if the first payment is cancelled', async () => {
  const mobile = '13911110003'
  const phone = await openPhoneAsNewBuyer(mobile, PRODUCT_LINK)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await readAmountDue(phone)
  // Hold back the first request until the buyer has tapped again.
  let releaseRequest = () => {}
  const secondTap = new Promise<void>((resolve) => (releaseRequest = resolve))
  await phone.route('**/api/order/saveForVk', async (route) => {
    await secondTap
    await route.continue()
  })
  const orderRequest = phone.waitForRequest('**/api/order/saveForVk')
  await submitOrder(phone)
  await orderRequest
  await activePage(phone).getByRole('button', { name: '提交订单' }).click({ force: true })
  releaseRequest()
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
  expect((await fetchOrders(phone, mobile)).map((it) => it.state)).not.toContain(OrderState.unpaid)
})

test('the time left to pay for an order is correct in another time zone', async () => {
  const buyer = '13800000001'
  const phone = await openPhone('', buyer)
  const devTools = await phone.context().newCDPSession(phone)
  await devTools.send('Emulation.setTimezoneOverride', { timezoneId: 'Asia/Tokyo' })
  const unpaidOrder = (await fetchOrders(phone, buyer)).find(({ state }) => state === OrderState.unpaid)!
  await phone.goto(`/#/mine/orderDet/orderDet?id=${unpaidOrder.id}`)
  await activePage(phone)
    .getByText(/会在\d\d分钟后自动取消/)
    .waitFor()
})
