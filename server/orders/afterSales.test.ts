import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { notice } from '../../src/kit/notices'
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
import { RefundState, RefundType } from '../../src/types/refund'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser()
})
afterEach(() => vi.useRealTimers())

/** Waits for automatic steps of the sellers. Each is due after a few seconds and runs on the next request. */
async function pass(steps: number) {
  for (let step = 0; step < steps; step++) {
    vi.setSystemTime(Date.now() + 7000)
    await callServer('GET', api_orderRefund_page)
  }
}
const wallet = async () => Number((await callServer('POST', wallet_summary)).all)

/** A product at 39.90 yuan. */
const SLEEVES = 53
const left = async () => {
  const { stock, payQuantity = 0 } = await callServer('GET', product_detail, { id: SLEEVES })
  return stock - payQuantity
}
const couponsFor = async (ids: string) =>
  (await callServer('GET', coupons_for_lines, { ids })).filter(({ isUse }) => isUse)
/** Orders two pieces and pays from the wallet, including 10.00 yuan for shipping. */
async function buyTwo(coupon?: Coupon): Promise<number> {
  const ids = await callServer('POST', purchase_buy, { productId: SLEEVES, quantity: 2 })
  const address = await callServer('GET', address_get_default)
  const order = {
    ids,
    mode: 2,
    orderType: 1,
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
const show = (id: number) => callServer('GET', order_detail, { id })

/** Requests a refund for some pieces of the order's first line, or for the whole order if `quantity` is omitted. */
async function askBack(orderId: number, quantity?: number, fields = {}) {
  const parcel = (await show(orderId)).deliverList![0]!
  const { orderProductId } = parcel.extendDTOList![0]!
  const parcels = [{ deliverId: parcel.id, refundProductList: [{ orderProductId, refundQuantity: quantity }] }]
  const jsonStr = quantity === undefined ? undefined : JSON.stringify(parcels)
  const request = { orderId, refundType: RefundType.money, refundReason: 1, refundMoney: 999, jsonStr, ...fields }
  await callServer('POST', refund_save, request)
  return (await callServer('GET', api_orderRefund_page)).list![0]!
}
const byCourier = { refundType: RefundType.goods, refundMethod: 1 }

test('returning one of two items by courier refunds its price to the wallet and restores the stock', async () => {
  const id = await buyTwo()
  await pass(1)
  const [stock, money] = [await left(), await wallet()]
  const { id: refund, refundMoney } = await askBack(id, 1, byCourier)
  await pass(3)
  expect(await callServer('GET', refund_detail, { id: refund })).toMatchObject({ refundState: RefundState.approved })
  await callServer('PUT', refund_update, { id: refund, express: '顺丰速运', expressNo: 'SF1', RefundState: 43 })
  expect((await show(id)).deliverList![0]!.extendDTOList![0]).toMatchObject({
    refundStock: 1,
    refundOrderList: [{ id: refund, refundState: RefundState.goodsOnTheirWay }],
  })
  await pass(3)
  expect([refundMoney, await wallet(), await left()]).toEqual([39.9, money + 39.9, stock + 1])
  expect(await show(id)).toMatchObject({ state: OrderState.shipped, isRefundStock: 1 })
})

test("doesn't ship items with an open refund request, and ships the others when it has ended", async () => {
  const id = await buyTwo()
  const stock = await left()
  await askBack(id, 1)
  await pass(1)
  expect((await show(id)).state).toBe(OrderState.toShip)
  await pass(3)
  expect([(await show(id)).state, await left()]).toEqual([OrderState.shipped, stock + 1])
})

test.each([
  ['by selecting all its items', 2],
  ['as a whole', undefined],
])(
  'refunding an unshipped order %s also returns the freight and the coupon, and closes the order',
  async (_, quantity) => {
    const lines = await callServer('POST', purchase_buy, { productId: SLEEVES, quantity: 2 })
    const had = [await wallet(), await couponsFor(lines)] as const
    const id = await buyTwo(had[1][0])
    expect(await couponsFor(lines)).toHaveLength(had[1].length - 1)
    const { balancePayMoney, payMoney } = await show(id)
    expect(await askBack(id, quantity)).toMatchObject({ refundMoney: balancePayMoney, refundExpressFee: 10 })
    await pass(4)
    expect([payMoney, (await show(id)).state]).toEqual([0, RefundState.refunded])
    expect([await wallet(), await couponsFor(lines)]).toEqual(had)
  },
)

test("a refund request for a whole order changes the order's state, and withdrawing it restores the state", async () => {
  const id = await buyTwo()
  await pass(1)
  const { id: refund } = await askBack(id)
  expect((await show(id)).state).toBe(RefundState.asked)
  await callServer('GET', refund_cancel, { refundId: refund })
  expect(await show(id)).toMatchObject({ state: OrderState.shipped, isRefundStock: 1 })
})

test('rejects a refund request without the required photos, and accepts a new request afterwards', async () => {
  const id = await buyTwo()
  await pass(1)
  const { id: refund } = await askBack(id, 2, { refundReason: 8 })
  await pass(1)
  const answer = await callServer('GET', refund_detail, { id: refund })
  expect(answer).toMatchObject({ refundState: RefundState.refused, refundFalseRes: expect.stringContaining('照片') })
  expect((await askBack(id, 2, { refundReason: 8, imgUrl: '/a.png' })).id).not.toBe(refund)
})

/** Id of the sample user's after-sales request in the given state. */
const requestIn = async (state: number) =>
  (await callServer('GET', api_orderRefund_page, { limit: 100 })).list!.find((it) => it.refundState === state)!.id

test.each<[string, string, () => Promise<unknown>]>([
  [
    'a second request for the same items',
    '防静电唱片内袋 50枚装已申请售后，请勿重复提交',
    async () => {
      const id = await buyTwo()
      await askBack(id, 2)
      return askBack(id, 1)
    },
  ],
  [
    'a refund of more items than were bought',
    '防静电唱片内袋 50枚装最多还可退2件',
    async () => askBack(await buyTwo(), 3),
  ],
  ['a refund quantity below 1', '所选退款商品有误，请重新选择', async () => askBack(await buyTwo(), -1)],
  [
    'a request for an unpaid order',
    '该订单待付款，不能申请售后',
    async () => {
      const [{ id } = { id: 0 }] = await callServer('GET', order_list, { state: OrderState.unpaid })
      return callServer('POST', refund_save, { orderId: id, refundType: 1, refundReason: 1 })
    },
  ],
  [
    'cancelling a request after the seller has received the goods',
    '卖家已收到退回的商品，不能取消',
    async () => callServer('GET', refund_cancel, { refundId: await requestIn(RefundState.goodsReceived) }),
  ],
  [
    'cancelling a request while the refund is being paid',
    '退款正在支付，不能取消',
    async () => callServer('GET', refund_cancel, { refundId: await requestIn(RefundState.paying) }),
  ],
  [
    "opening another user's request",
    '该订单不存在',
    async () => {
      const id = await requestIn(RefundState.asked)
      signInUser('13900000002')
      return callServer('GET', refund_detail, { id })
    },
  ],
])('rejects %s with "%s"', async (_, message, act) => {
  await expect(act()).rejects.toThrow('refused')
  expect(notice.value?.message).toBe(message)
})
