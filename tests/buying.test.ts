import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Coupon } from '../src/types/coupon'
import { front, usePhone } from './support/browser'
import { ask, atCashier, giveAddress, orders, submitOrder, tap, toPay } from './support/buyer'

const openPhone = usePhone()
/** A new buyer who has an address. */
async function newBuyer(mobile: string, link?: string, stored?: Parameters<typeof openPhone>[2]) {
  const phone = await openPhone(link, mobile, stored)
  await giveAddress(phone, mobile)
  return phone
}

/** One that fits small orders. */
async function takeCoupon(phone: Page, mobile: string) {
  const offers = await ask<Coupon[]>(phone, mobile, '/api/coupon/list?page=1&limit=20')
  const coupon = offers.find((it) => it.couponType === 3 && Number(it.couponFull) < 30)!
  await ask(phone, mobile, '/api/coupon/receive', { id: String(coupon.id) })
}

const yuan = (text: string) => Number(text.replace(/[^\d.]/g, ''))

/** The server, the list of orders (the goods, less the discount) and the order's own page must agree. */
async function expectSameAmount(phone: Page, mobile: string, amount: number) {
  const [order] = await orders(phone, mobile)
  expect(Number(order!.payMoney) + Number(order!.balancePayMoney ?? 0)).toBeCloseTo(amount, 2)
  await phone.evaluate(() => (location.hash = '#/mine/order/order'))
  const row = front(phone).locator('li', { hasText: '商品总金额' }).first()
  // Rows are read by textContent: innerText is empty until the browser has drawn them.
  const [total, discount = '0'] = (await row.textContent())!.match(/(?<=(商品总金额|优惠金额)：?\s*￥)[\d.]+/g)!
  expect(Number(total) - Number(discount)).toBeCloseTo(amount, 2)
  await row.locator('[href*="orderDet"]').first().click()
  await front(phone)
    .getByText(`￥${amount.toFixed(2)}`)
    .first()
    .waitFor()
}

test('bought at once, and paid from the balance', async () => {
  const mobile = '13800000001'
  const phone = await openPhone('#/product/detail/detail?id=53', mobile)
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await expect.poll(() => toPay(phone)).toMatch(/￥0$/)
  await submitOrder(phone)
  await phone.getByRole('button', { name: '确定' }).click()
  await front(phone).getByText('支付成功').waitFor()
  const [order] = await orders(phone, mobile)
  await expectSameAmount(phone, mobile, Number(order!.balancePayMoney))
})

test('of a cart with two suppliers one is settled, with a coupon, at the cashier; the other waits on', async () => {
  const mobile = '13911110001'
  const phone = await newBuyer(mobile)
  for (const productId of ['6', '53'])
    await ask(phone, mobile, '/api/purchase/cart', { productId, merchantId: '1', quantity: '1' })
  await takeCoupon(phone, mobile)

  await phone.evaluate(() => (location.hash = '#/pages/cart/cart'))
  await front(phone).locator('.sec li .tick').last().click()
  await tap(phone, /去结算/)
  const whole = yuan(await toPay(phone))
  await front(phone)
    .getByRole('button', { name: /^优惠券/ })
    .click()
  await front(phone).locator('.ticket:not(.spent)').first().click()
  await expect.poll(async () => yuan(await toPay(phone))).toBeLessThan(whole)
  const amount = yuan(await toPay(phone))
  await submitOrder(phone)
  await atCashier(phone, '支付')
  await front(phone).getByRole('button', { name: '返回' }).click()
  await front(phone).getByText('支付成功').waitFor()
  await expectSameAmount(phone, mobile, amount)
  expect(await ask(phone, mobile, '/api/purchase/count?purchaseType=1')).toBe(1)
})

/** Two taps of one finger, a little apart. The page makes them: from here the second would come too late on a busy machine. */
async function tapTwice(phone: Page, name: string | RegExp) {
  const button = front(phone).getByRole('button', { name }).last()
  // Not by a trial click: the app sees that one too, and would take the first tap for a second.
  await button.hover()
  await phone.locator('body:not(.arriving)').waitFor({ state: 'attached' })
  await button.evaluate(async (it) => {
    function touch(clientX: number, clientY: number) {
      let target = document.elementFromPoint(clientX, clientY)
      if (target instanceof HTMLIFrameElement) {
        const { left, top } = target.getBoundingClientRect()
        target = target.contentDocument!.elementFromPoint(clientX - left, clientY - top)
      }
      target?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }))
    }
    document.body.dataset.hasty = ''
    const { left, top, width, height } = it.getBoundingClientRect()
    touch(left + width / 2, top + height / 2)
    await new Promise((resolve) => setTimeout(resolve, 250))
    touch(left + width / 2 + 8, top + height / 2 + 5)
  })
  await phone.waitForTimeout(600)
}

test('who taps everything twice sees each page on the way to the cashier, the rules of trade too, and makes one order', async () => {
  const mobile = '13911110004'
  const phone = await newBuyer(mobile, '#/product/detail/detail?id=53', { isAgreeXz: false })
  await takeCoupon(phone, mobile)
  const page = () => front(phone).locator('.nav h1').innerText()
  const sheet = front(phone).getByRole('dialog')

  await tapTwice(phone, '立即购买')
  expect(await sheet.getAttribute('aria-label')).toBe('选择规格')
  await tapTwice(phone, '立即购买')
  await expect.poll(page).toBe('确认订单')
  await tapTwice(phone, /^优惠券/)
  await tapTwice(phone, '不使用优惠券')
  await expect.poll(page).toBe('确认订单')
  expect(await sheet.count()).toBe(0)

  await tapTwice(phone, '提交订单')
  await sheet.getByRole('checkbox').click()
  await tapTwice(phone, '确认')
  expect(await orders(phone, mobile)).toHaveLength(0)
  await tapTwice(phone, '提交订单')
  await phone.frameLocator('iframe').getByRole('button', { name: '支付' }).waitFor()
  expect((await orders(phone, mobile)).map((it) => it.state)).toEqual([1])
})

test('picked up at a store', async () => {
  const mobile = '13911110002'
  const phone = await newBuyer(mobile, '#/product/detail/detail?id=53')
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await front(phone).getByRole('radio', { name: '自提' }).click()
  await front(phone).getByPlaceholder('请填写姓名').fill('唱片爱好者')
  const amount = yuan(await toPay(phone))
  await submitOrder(phone)
  await atCashier(phone, '支付')
  await front(phone).getByRole('button', { name: '返回' }).click()
  await front(phone).getByText('支付成功').waitFor()
  await expectSameAmount(phone, mobile, amount)
  expect((await orders(phone, mobile))[0]!.mode).toBe(1)
})

test('a payment given up at the cashier is made later from the list: one order, however often the button was tapped', async () => {
  const mobile = '13911110003'
  const phone = await newBuyer(mobile, '#/product/detail/detail?id=53')
  await tap(phone, '立即购买')
  await phone.locator('.van-popup').getByRole('button', { name: '立即购买' }).click()
  await toPay(phone)
  let send = () => {}
  const isTappedAgain = new Promise<void>((resolve) => (send = resolve))
  await phone.route('**/api/order/saveForVk', async (route) => {
    await isTappedAgain
    await route.continue()
  })
  const isUnderWay = phone.waitForRequest('**/api/order/saveForVk')
  await submitOrder(phone)
  await isUnderWay
  await front(phone).getByRole('button', { name: '提交订单' }).click({ force: true })
  send()
  await atCashier(phone, '取消')
  await front(phone).getByRole('button', { name: '返回' }).click()
  await front(phone).getByText('正在确认支付结果').waitFor()
  expect(await orders(phone, mobile)).toHaveLength(1)

  await phone.evaluate(() => (location.hash = '#/mine/order/order'))
  await tap(phone, '立即付款')
  await phone.getByRole('button', { name: '继续支付' }).click()
  await atCashier(phone, '支付')
  await front(phone).getByRole('button', { name: '返回' }).click()
  await front(phone).getByText('支付成功').waitFor()
  expect((await orders(phone, mobile)).map((it) => it.state)).not.toContain(1)
})
