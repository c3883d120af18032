import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import type { CouponHolder } from '@/types/coupon'
import {
  config_get,
  coupon_purchase,
  library_purchase_createOrder,
  libraryPurchase_list,
  libraryPurchase_save,
  libraryPurchase_update,
  order_list,
} from '@/types/endpoints'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { setStorage } from '@/kit/storage'
import { type PurchaseRequest, PurchaseRequestState } from '@/types/purchaseRequests'
import { markPaymentOpen } from '@/payment/openPayments'
import { OrderState } from '@/types/order'
import { payableOrderId, totalToPay } from '../parts/purchaseRequests'

/** Timestamp as the server formats it. */
const minutesAgo = (minutes: number) => {
  const time = new Date(Date.now() - minutes * 60_000)
  return new Date(time.getTime() - time.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')
}
const ORDER_ID = 9
/** The user pays 300 for the record and a fee of 24. */
const createUnpaidRequest = (fields: Partial<PurchaseRequest> = {}): PurchaseRequest => ({
  id: 1,
  state: PurchaseRequestState.toPay,
  quantity: 1,
  idealPrice: 300,
  purchaseOnBehalf: 24,
  ...fields,
})
/** Purchase request with an order for which a coupon has covered the fee. */
const createRequestWithOrder = (ageInMinutes: number, orderState: OrderState = OrderState.unpaid) =>
  createUnpaidRequest({
    orderId: ORDER_ID,
    orderDTO: { createDate: minutesAgo(ageInMinutes), orderState, discountMoney: 24 },
  })

test.each([
  ['no order', createUnpaidRequest(), false, undefined, '324.00'],
  ['no order, and a coupon', createUnpaidRequest(), true, undefined, '300.00'],
  ['an order placed five minutes ago', createRequestWithOrder(5), false, ORDER_ID, '300.00'],
  ['an order that has expired after ten minutes', createRequestWithOrder(11), false, undefined, '324.00'],
  ['a cancelled order, and a coupon', createRequestWithOrder(3, OrderState.cancelled), true, undefined, '300.00'],
])(
  'returns the order that can still be paid, and the amount due, for a purchase request with %s',
  (_, request, hasCoupon, orderId, amountDue) => {
    expect(payableOrderId(request)).toBe(orderId)
    expect(Number(totalToPay(request, { hasCoupon, isFeeWaived: false })).toFixed(2)).toBe(amountDue)
  },
)

test('an order older than ten minutes can be paid while an earlier payment for it may be pending', () => {
  markPaymentOpen('order', ORDER_ID)
  expect(payableOrderId(createRequestWithOrder(11))).toBe(ORDER_ID)
})

test('shows success if only the response was lost, but not if the server fails to save a second, identical purchase request', async () => {
  const server = connect()
  signInUser()
  // The user has already accepted the agreement.
  setStorage('isAgreeDg', true)
  /** Returns the page shown after submitting the form, and the number of purchase requests sent so far. */
  async function submitForm() {
    const page = await openAppWith(server, 'library/applyPurchase/index')
    const address = { name: '唱片散步者', phone: '13800000001', address: '上海市静安区示例路', house: '5号' }
    // The record picker and the address book write these fields.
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

/** Opens the first purchase request in a tab of the user's list. */
async function openFirstRequest(server: ReturnType<typeof connect>, tab: string) {
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press(tab)
  await page.press(/理想价格/)
  return page
}

test('pays the existing order after a dropped response instead of creating a second one', async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '代购中')
  const [unpaidRequest] = await callServer('GET', libraryPurchase_list, {
    page: 1,
    limit: 10,
    state: PurchaseRequestState.toPay,
  })
  const previousOrderCount = (await callServer('GET', order_list, { limit: 100 })).length
  server.network.droppedPath = library_purchase_createOrder
  await page.press('立即付款')
  server.network.droppedPath = undefined
  // The order has no discount, so the total is unchanged and the payment starts without another confirmation.
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder)).toHaveLength(1)
  const orders = await callServer('GET', order_list, { limit: 100 })
  expect([orders.length - previousOrderCount, Number(orders[0]!.payMoney)]).toEqual([
    1,
    Number(unpaidRequest!.idealPrice) + Number(unpaidRequest!.purchaseOnBehalf),
  ])
})

test('shows a purchase request as cancelled, without the pay button, if only the response to the cancellation was lost', async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '代购中')
  server.network.droppedPath = libraryPurchase_update
  await page.press('取消代购')
  server.network.droppedPath = undefined
  expect([toast.value?.message, page.readText().includes('立即付款')]).toEqual(['已取消', false])
})

test('asks for confirmation before cancelling a purchase request whose payment may be pending', async () => {
  const server = connect()
  signInUser()
  const page = await openAppWith(server, 'library/purchase/index')
  await page.press('代购中')
  // The order is created after the list was loaded, so the list doesn't contain its id.
  const [unpaidRequest] = await callServer('GET', libraryPurchase_list, {
    page: 1,
    limit: 1,
    state: PurchaseRequestState.toPay,
  })
  markPaymentOpen('order', await callServer('POST', library_purchase_createOrder, { id: unpaidRequest!.id }))
  await page.press(/更多操作/)
  const menu = dialogs[0]!
  menu.answer(menu.choices!.indexOf('取消'))
  await page.rendered()
  expect([dialogs.map((it) => it.confirmText), server.requestsTo(libraryPurchase_update)]).toEqual([['仍要取消'], []])
})

async function selectFirstCoupon({ rendered }: Awaited<ReturnType<typeof openFirstRequest>>) {
  // The coupon page writes this field when the user selects a coupon.
  const requestPage = activePage.value!.exposed as unknown as CouponHolder
  requestPage.couponIndex = 0
  await rendered()
}

test('removes a coupon that another order has used, and creates the order only on the next tap', async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '代购中')
  await selectFirstCoupon(page)
  const totalText = () => page.app.find('.page:not(.covered) .foot .price').text()
  const totalWithCoupon = totalText()
  server.network.responses[coupon_purchase] = []
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder)).toEqual([])
  expect(totalText()).not.toBe(totalWithCoupon)
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder).map(({ fields }) => fields.couponUserId)).toEqual([undefined])
})

test('creates no order at an outdated total after the operator has stopped waiving the fee', async () => {
  const server = connect()
  signInUser()
  server.network.responses[config_get] = { IS_DG_COUPON_FEE: 1 }
  const page = await openFirstRequest(server, '代购中')
  expect(page.readText()).toMatch(/代购手续费\s*￥0/)
  delete server.network.responses[config_get]
  server.network.droppedPath = config_get
  await page.press('立即付款')
  server.network.droppedPath = undefined
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder)).toEqual([])
  expect([toast.value?.message, page.readText()]).toEqual([
    '金额有变化，请确认后再付款',
    expect.not.stringMatching(/代购手续费\s*￥0/),
  ])
})

test("doesn't use up the selected coupon while the operator waives the fee", async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '代购中')
  await selectFirstCoupon(page)
  server.network.responses[config_get] = { IS_DG_COUPON_FEE: 1 }
  await page.press('立即付款')
  expect(server.requestsTo(library_purchase_createOrder).map(({ fields }) => fields.couponUserId)).toEqual([undefined])
})

test('creates no order if the user leaves the page while the total is being checked', async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '代购中')
  void page.tap('立即付款')
  goBack()
  await page.rendered()
  expect(server.requestsTo(library_purchase_createOrder)).toEqual([])
})

test('shows "已处理" as the status while the user still has to accept the operator\'s answer', async () => {
  const server = connect()
  signInUser()
  const page = await openFirstRequest(server, '已处理')
  expect(page.readText()).toMatch(/状态\s*已处理/)
})
