import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '../../src/kit/toasts'
import {
  address_get_default,
  api_orderRefund_page,
  coupons_for_lines,
  order_check,
  order_create,
  order_detail,
  order_list,
  order_pay,
  product_detail,
  purchase_buy,
  refund_cancel,
  refund_detail,
  refund_save,
  refund_update,
  wallet_summary,
} from '../../src/types/endpoints'
import type { Coupon } from '../../src/types/coupon'
import { OrderState } from '../../src/types/order'
import { OrderType } from '../../src/types/cart'
import { RefundMethod, RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { OTHER_REASON } from './refundOptions'
import { STEP_DELAY_SECONDS } from './scheduleStep'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser()
})
afterEach(() => vi.useRealTimers())

/** Lets the simulated sellers perform their next steps. A step that is due runs on the next request. */
async function passSellerSteps(stepCount: number) {
  for (let step = 0; step < stepCount; step++) {
    vi.setSystemTime(Date.now() + (STEP_DELAY_SECONDS + 1) * 1000)
    await callServer('GET', api_orderRefund_page)
  }
}
const walletBalance = async () => Number((await callServer('POST', wallet_summary)).all)

/** A product at 39.90 yuan. */
const SLEEVES_ID = 53
const availableStock = async () => {
  const { stock, payQuantity = 0 } = await callServer('GET', product_detail, { id: SLEEVES_ID })
  return stock - payQuantity
}
const usableCoupons = async (cartLineIds: string) =>
  (await callServer('GET', coupons_for_lines, { ids: cartLineIds })).filter(({ isUse }) => isUse)
/** Orders two packs of sleeves and pays the full amount from the wallet, including 10.00 yuan for shipping. */
async function buyTwo(coupon?: Coupon): Promise<number> {
  const ids = await callServer('POST', purchase_buy, { productId: SLEEVES_ID, quantity: 2 })
  const address = await callServer('GET', address_get_default)
  const order = {
    ids,
    mode: DeliveryMode.mail,
    orderType: OrderType.ordinary,
    merchantId: 1,
    addressId: address.id,
    balancePayMoney: 89.8 - Number(coupon?.couponAmount ?? 0),
    couponIds: coupon?.id,
  }
  const id = await callServer('POST', order_create, order)
  await callServer('POST', order_pay, { id })
  await callServer('POST', order_check, { id })
  return Number(id)
}
const fetchOrder = (id: number) => callServer('GET', order_detail, { id })

/**
 * Requests a refund for some items of the order's first line, or for the whole order if `quantity` is omitted. Returns
 * the after-sales request.
 */
async function requestRefund(orderId: number, quantity?: number, fields = {}) {
  const parcel = (await fetchOrder(orderId)).deliverList![0]!
  const { orderProductId } = parcel.extendDTOList![0]!
  const parcels = [{ deliverId: parcel.id, refundProductList: [{ orderProductId, refundQuantity: quantity }] }]
  const jsonStr = quantity === undefined ? undefined : JSON.stringify(parcels)
  // The server has to ignore the submitted amount.
  const refundMoney = 999
  const request = { orderId, refundType: RefundType.money, refundReason: 1, refundMoney, jsonStr, ...fields }
  await callServer('POST', refund_save, request)
  return (await callServer('GET', api_orderRefund_page)).list![0]!
}
const returnByCourier = { refundType: RefundType.goods, refundMethod: RefundMethod.byCourier }

test('returning one of two items by courier refunds its price to the wallet and restores the stock', async () => {
  const id = await buyTwo()
  await passSellerSteps(1)
  const [stockBefore, balanceBefore] = [await availableStock(), await walletBalance()]
  const { id: refundId, refundMoney } = await requestRefund(id, 1, returnByCourier)
  await passSellerSteps(3)
  expect(await callServer('GET', refund_detail, { id: refundId })).toMatchObject({ refundState: RefundState.approved })
  // The server has to ignore the submitted state, so that buyers can't approve their own refund.
  const shipment = { express: '顺丰速运', expressNo: 'SF1', RefundState: RefundState.refunded }
  await callServer('PUT', refund_update, { id: refundId, ...shipment })
  expect((await fetchOrder(id)).deliverList![0]!.extendDTOList![0]).toMatchObject({
    refundStock: 1,
    refundOrderList: [{ id: refundId, refundState: RefundState.goodsOnTheirWay }],
  })
  await passSellerSteps(3)
  const balanceAndStock = [await walletBalance(), await availableStock()]
  expect([refundMoney, ...balanceAndStock]).toEqual([39.9, balanceBefore + 39.9, stockBefore + 1])
  expect(await fetchOrder(id)).toMatchObject({ state: OrderState.shipped, isRefundStock: 1 })
})

test("the seller doesn't ship an order with an open refund request, and ships the other items afterwards", async () => {
  const id = await buyTwo()
  const stock = await availableStock()
  await requestRefund(id, 1)
  await passSellerSteps(1)
  expect((await fetchOrder(id)).state).toBe(OrderState.toShip)
  await passSellerSteps(3)
  expect([(await fetchOrder(id)).state, await availableStock()]).toEqual([OrderState.shipped, stock + 1])
})

test('goods are shipped after a refused refund request, even if the rest of the order was refunded as a whole', async () => {
  const id = await buyTwo()
  await requestRefund(id, 1, { refundReason: OTHER_REASON })
  await requestRefund(id)
  await passSellerSteps(4)
  const { state, deliverList } = await fetchOrder(id)
  const refundStates = deliverList![0]!.extendDTOList![0]!.refundOrderList!.map((it) => it.refundState)
  expect([state, refundStates]).toEqual([OrderState.shipped, [RefundState.refunded, RefundState.refused]])
})

test.each([
  ['by selecting all its items', 2],
  ['as a whole', undefined],
])(
  'refunding an unshipped order %s also returns the shipping cost and the coupon, and ends the order',
  async (_, quantity) => {
    const cartLineId = await callServer('POST', purchase_buy, { productId: SLEEVES_ID, quantity: 2 })
    const [balanceBefore, couponsBefore] = [await walletBalance(), await usableCoupons(cartLineId)]
    const id = await buyTwo(couponsBefore[0])
    expect(await usableCoupons(cartLineId)).toHaveLength(couponsBefore.length - 1)
    const { balancePayMoney, payMoney } = await fetchOrder(id)
    expect(await requestRefund(id, quantity)).toMatchObject({ refundMoney: balancePayMoney, refundExpressFee: 10 })
    await passSellerSteps(4)
    expect([payMoney, (await fetchOrder(id)).state]).toEqual([0, RefundState.refunded])
    expect([await walletBalance(), await usableCoupons(cartLineId)]).toEqual([balanceBefore, couponsBefore])
  },
)

test("a refund request for a whole order changes the order's state, and cancelling the request restores the state", async () => {
  const id = await buyTwo()
  await passSellerSteps(1)
  const { id: refundId } = await requestRefund(id)
  expect((await fetchOrder(id)).state).toBe(RefundState.requested)
  await callServer('GET', refund_cancel, { refundId })
  expect(await fetchOrder(id)).toMatchObject({ state: OrderState.shipped, isRefundStock: 1 })
})

test('the seller refuses a refund with the reason "other" and no photos, and the buyer can request it again', async () => {
  const id = await buyTwo()
  await passSellerSteps(1)
  const { id: refundId } = await requestRefund(id, 2, { refundReason: OTHER_REASON })
  await passSellerSteps(1)
  const response = await callServer('GET', refund_detail, { id: refundId })
  expect(response).toMatchObject({ refundState: RefundState.refused, refundFalseRes: expect.stringContaining('照片') })
  expect((await requestRefund(id, 2, { refundReason: OTHER_REASON, imgUrl: '/a.png' })).id).not.toBe(refundId)
})

/** Id of the sample user's after-sales request in the given state. */
const requestIdInState = async (state: number) =>
  (await callServer('GET', api_orderRefund_page, { limit: 100 })).list!.find((it) => it.refundState === state)!.id

test.each<[string, string, () => Promise<unknown>]>([
  [
    'a second request for the same items',
    '防静电唱片内袋 50枚装已申请售后，请勿重复提交',
    async () => {
      const id = await buyTwo()
      await requestRefund(id, 2)
      return requestRefund(id, 1)
    },
  ],
  [
    'a refund of more items than were bought',
    '防静电唱片内袋 50枚装最多还可退2件',
    async () => requestRefund(await buyTwo(), 3),
  ],
  ['a refund quantity below 1', '所选退款商品有误，请重新选择', async () => requestRefund(await buyTwo(), -1)],
  [
    'a request for an unpaid order',
    '该订单待付款，不能申请售后',
    async () => {
      const [{ id } = { id: 0 }] = await callServer('GET', order_list, { state: OrderState.unpaid })
      return callServer('POST', refund_save, { orderId: id, refundType: RefundType.money, refundReason: 1 })
    },
  ],
  [
    'cancelling a request after the seller has received the goods',
    '卖家已收到退回的商品，不能取消',
    async () => callServer('GET', refund_cancel, { refundId: await requestIdInState(RefundState.goodsReceived) }),
  ],
  [
    'cancelling a request while the refund is being paid',
    '退款正在支付，不能取消',
    async () => callServer('GET', refund_cancel, { refundId: await requestIdInState(RefundState.paying) }),
  ],
  [
    "opening another user's request",
    '该订单不存在',
    async () => {
      const id = await requestIdInState(RefundState.requested)
      signInUser('13900000002')
      return callServer('GET', refund_detail, { id })
    },
  ],
])('rejects %s with "%s"', async (_, message, sendRequest) => {
  await expect(sendRequest()).rejects.toThrow('refused')
  expect(toast.value?.message).toBe(message)
})
