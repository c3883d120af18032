import { afterEach, expect, test, vi } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import type { CouponHolder } from '@/types/coupon'
import {
  coupon_purchase,
  library_purchase_createOrder,
  libraryPurchase_list,
  libraryPurchase_save,
  libraryPurchase_update,
  order_list,
} from '@/types/endpoints'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { type PurchaseRequest, PurchaseRequestState } from '@/types/purchaseRequests'
import { markPaymentOpen } from '@/payment/openPayments'
import { payableOrderId, totalToPay } from '../parts/purchaseRequests'

afterEach(() => void vi.restoreAllMocks())

const minutesAgo = (minutes: number) => {
  const time = new Date(Date.now() - minutes * 60_000)
  return new Date(time.getTime() - time.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')
}
const createRequest = (fields: Partial<PurchaseRequest> = {}): PurchaseRequest => ({
  id: 1,
  state: PurchaseRequestState.toPay,
  quantity: 1,
  idealPrice: 300,
  purchaseOnBehalf: 24,
  ...fields,
})
const requestWithOrder = (minutes: number, orderState = 1) =>
  createRequest({ orderId: 9, orderDTO: { createDate: minutesAgo(minutes), orderState, discountMoney: 24 } })

test.each([
  ['no order', createRequest(), false, undefined, '324.00'],
  ['no order, with a coupon', createRequest(), true, undefined, '300.00'],
  ['an order placed five minutes ago', requestWithOrder(5), false, 9, '300.00'],
  ['an order placed eleven minutes ago, which has expired', requestWithOrder(11), false, undefined, '324.00'],
  ['a cancelled order, with a coupon', requestWithOrder(3, 8), true, undefined, '300.00'],
])(
  'returns the id of the order that can still be paid, and the amount due, for a purchase request with %s',
  (_, it, hasCoupon, order, sum) => {
    expect([payableOrderId(it), Number(totalToPay(it, { hasCoupon, isFeeWaived: false })).toFixed(2)]).toEqual([
      order,
      sum,
    ])
  },
)

test('reuses an order older than ten minutes while a payment for it may be pending', () => {
  markPaymentOpen('order', 9)
  expect(payableOrderId(requestWithOrder(11))).toBe(9)
})

test("recognises a purchase request saved despite a dropped response, but not an identical one that the server didn't save", async () => {
  const server = connect()
  signInUser()
  setStorage('isAgreeDg', true)
  let now = Date.now()
  vi.spyOn(Date, 'now').mockImplementation(() => (now += 10_000))
  async function submitForm() {
    const page = await openAppWith(server, 'library/applyPurchase/index')
    const address = { name: '唱片散步者', phone: '13800000001', address: '上海市静安区示例路', house: '5号' }
    Object.assign(activePage.value!.exposed!, { recordVersionObj: { id: 201 }, address })
    await page.app.find('[placeholder=请输入代购数量]').setValue('1')
    await page.app.find('[placeholder^=请输入你的理想价格]').setValue('300')
    await page.press('申请代购')
    page.app.unmount()
    return [activePage.value!.route, server.requestsTo(libraryPurchase_save).length]
  }
  server.network.droppedPath = libraryPurchase_save
  expect(await submitForm()).toEqual(['library/addSuccess/addSuccess', 1])
  server.network.responses[libraryPurchase_save] = new Response('', { status: 502 })
  expect(await submitForm()).toEqual(['library/applyPurchase/index', 2])
})

test('pays the existing order after a dropped response instead of creating a second one', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press('代购中')
  const [toPay] = await callServer('GET', libraryPurchase_list, {
    page: 1,
    limit: 10,
    state: PurchaseRequestState.toPay,
  })
  const previousOrderCount = (await callServer('GET', order_list, { limit: 100 })).length
  await page.press(/理想价格/)
  server.network.droppedPath = library_purchase_createOrder
  await page.press('立即付款')
  server.network.droppedPath = undefined
  // The order was created without a discount, so the total is unchanged and the payment starts immediately.
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder)).toHaveLength(1)
  const orders = await callServer('GET', order_list, { limit: 100 })
  expect([orders.length - previousOrderCount, Number(orders[0]!.payMoney)]).toEqual([
    1,
    Number(toPay!.idealPrice) + Number(toPay!.purchaseOnBehalf),
  ])
})

test('shows a purchase as cancelled after a dropped response, and removes the pay button', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press('代购中')
  await page.press(/理想价格/)
  server.network.droppedPath = libraryPurchase_update
  await page.press('取消代购')
  server.network.droppedPath = undefined
  expect([toast.value?.message, page.readText().includes('立即付款')]).toEqual(['已取消', false])
})

test('asks for confirmation before cancelling a purchase whose payment may be pending', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press('代购中')
  // The list was loaded before the order was created.
  const [toPay] = await callServer('GET', libraryPurchase_list, {
    page: 1,
    limit: 1,
    state: PurchaseRequestState.toPay,
  })
  markPaymentOpen('order', await callServer('POST', library_purchase_createOrder, { id: toPay!.id }))
  await page.press(/更多操作/)
  dialogs[0]!.answer(0)
  await page.rendered()
  expect([dialogs.map((it) => it.confirmText), server.requestsTo(libraryPurchase_update)]).toEqual([['仍要取消'], []])
})

test('drops a coupon that another order has used, and creates the order on the next tap', async () => {
  const { network, requestsTo, ...device } = connect()
  signInUser()
  const page = await openAppWith({ network, requestsTo, ...device }, 'library/purchase/index')
  await page.press('代购中')
  await page.press(/理想价格/)
  const form = activePage.value!.exposed as unknown as CouponHolder
  form.couponIndex = 0
  await page.rendered()
  const totalText = () => page.app.find('.page:not(.covered) .foot .price').text()
  const totalWithCoupon = totalText()
  network.responses[coupon_purchase] = []
  await page.press('立即付款')
  expect([requestsTo(library_purchase_createOrder).length, totalText() === totalWithCoupon]).toEqual([0, false])
  await page.press('立即付款')
  expect(requestsTo(library_purchase_createOrder).map(({ fields }) => fields.couponUserId)).toEqual([undefined])
})

test('shows "已处理" as the status while the user still has to accept the operator\'s answer', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press('已处理')
  await page.press(/理想价格/)
  expect(page.readText()).toMatch(/状态\s*已处理/)
})
