import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { call } from '../../src/kit/http'
import type { UntypedFields } from '../../src/types/endpoint'
import { toast } from '../../src/kit/toasts'
import { OrderType } from '../../src/types/cart'
import { AppraisalType } from '../../src/types/checkout'
import {
  address_get_default,
  api_orderRefund_page,
  appraisal_deliver_refuse,
  appraisal_fee,
  coupons_for_lines,
  offline_balance,
  order_appraisal_page,
  order_cancel,
  order_check,
  order_create,
  order_detail,
  order_list,
  order_pay,
  parcel_receiving,
  points_balance,
  product_detail,
  purchase_add,
  purchase_buy,
  purchase_freight,
  purchase_list,
  purchase_quantity,
  wallet_logs,
  wallet_summary,
} from '../../src/types/endpoints'
import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'

let server: ReturnType<typeof connect>['server']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;({ server } = connect())
  signInUser()
})
afterEach(() => vi.useRealTimers())
/** Advances the clock. Automatic steps that are due by then run on the next request. */
const advanceClock = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

/**
 * A record at 207.10 yuan for members, sleeves of another supplier at 39.90 yuan, and a mug that costs 300 points. The
 * sample user is a member.
 */
const [RECORD_ID, SLEEVES_ID, MUG_ID] = [6, 53, 61]
/** Adds a product for direct purchase and returns the id of its cart line. */
const addToCheckout = (productId: number, quantity = 1) => callServer('POST', purchase_buy, { productId, quantity })
const walletBalance = async () => (await callServer('POST', wallet_summary)).all!
const availableStock = async (id: number) => {
  const { stock, payQuantity = 0 } = await callServer('GET', product_detail, { id })
  return stock - payQuantity
}

/** Returns the fields of a request that orders these cart lines. */
async function orderFields(cartLineIds: string, fields: UntypedFields = {}) {
  const address = await callServer('GET', address_get_default)
  return {
    ids: cartLineIds,
    mode: DeliveryMode.mail,
    orderType: OrderType.ordinary,
    node: '',
    merchantId: 1,
    addressId: address?.id,
    couponIds: '',
    ...fields,
  }
}
async function payAtCashier(id: unknown) {
  const { payUrl } = await callServer('POST', order_pay, { id })
  await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
}

test('the cart, the checkout, the order list and the paid order show the same amounts', async () => {
  const ids = `${await addToCheckout(RECORD_ID)},${await addToCheckout(SLEEVES_ID, 2)}`
  const lines = await callServer('GET', purchase_list, { ids })
  expect(lines.map(({ price, quantity }) => [price, quantity])).toEqual([
    [207.1, 1],
    [39.9, 2],
  ])
  const isAppraisal = AppraisalType.both
  const request = await orderFields(ids, { isAppraisal, balancePayMoney: 50 })
  const shippingCost = await callServer('GET', purchase_freight, { ids, addressId: request.addressId, isAppraisal })
  // The server has to ignore the submitted price.
  const money = 0.01
  const params = JSON.stringify(lines.map(({ productId, quantity }) => ({ id: productId, quantity, money })))
  const { noExempt } = await callServer('GET', appraisal_fee, { params, isAppraisal })
  expect([shippingCost.postMoney, shippingCost.appraisalPostMoney, noExempt]).toEqual([10, 15, 30])
  const coupon = (await callServer('GET', coupons_for_lines, { ids })).find(
    (it) => it.isUse && it.couponAmount === 15.5,
  )!

  const [stockBefore, balanceBefore] = [await availableStock(SLEEVES_ID), await walletBalance()]
  const id = await callServer('POST', order_create, { ...request, couponIds: [coupon.id] })
  const priceParts = { money: 286.9, expressFee: 25, appraisalPostMoney: 15, appraisalFee: 30, discountMoney: 15.5 }
  const amounts = { ...priceParts, balancePayMoney: 50, payMoney: 276.4 }
  expect(await callServer('GET', order_detail, { id })).toMatchObject({ ...amounts, state: OrderState.unpaid })
  expect((await callServer('GET', order_list, { state: OrderState.unpaid }))[0]).toMatchObject({ id, ...amounts })
  expect([await availableStock(SLEEVES_ID), await walletBalance()]).toEqual([stockBefore - 2, balanceBefore - 50])

  await payAtCashier(id)
  expect(await callServer('POST', order_check, { id })).toEqual({ isSuccess: true })
  expect(await callServer('GET', order_detail, { id })).toMatchObject({
    ...amounts,
    state: OrderState.toShip,
    stateName: '鉴定中',
  })
})

test('a paid order ships automatically, and is completed when the buyer has received its last parcel', async () => {
  const soldBefore = (await callServer('GET', product_detail, { id: SLEEVES_ID })).sellStock!
  const id = await callServer(
    'POST',
    order_create,
    await orderFields(`${await addToCheckout(RECORD_ID)},${await addToCheckout(SLEEVES_ID, 2)}`),
  )
  await payAtCashier(id)
  const fetchOrder = () => callServer('GET', order_detail, { id })
  expect((await fetchOrder()).state).toBe(OrderState.toShip)
  advanceClock(10)
  const { state, deliverList } = await fetchOrder()
  expect([state, deliverList!.map((parcel) => parcel.state)]).toEqual([
    OrderState.shipped,
    [ShipmentState.onItsWay, ShipmentState.onItsWay],
  ])
  expect((await callServer('GET', product_detail, { id: SLEEVES_ID })).sellStock).toBe(soldBefore + 2)

  await callServer('POST', parcel_receiving, { id: deliverList![0]!.id })
  expect((await fetchOrder()).state).toBe(OrderState.shipped)
  await callServer('POST', parcel_receiving, { id: deliverList![1]!.id })
  expect((await fetchOrder()).state).toBe(OrderState.completed)
})

test.each([
  ['including shipping costs and fees if it is the only item', [RECORD_ID], 252.1, RefundState.refunded],
  [
    'without shipping costs and fees if another item is still shipped',
    [RECORD_ID, SLEEVES_ID],
    207.1,
    OrderState.shipped,
  ],
])('refunds a record when the buyer refuses its appraisal, %s', async (_, productIds, refundMoney, orderState) => {
  const ids = await Promise.all(productIds.map((id) => addToCheckout(id)))
  const stockAndBalanceBefore = [await availableStock(RECORD_ID), await walletBalance()]
  const request = await orderFields(ids.join(','), { isAppraisal: AppraisalType.both, balancePayMoney: 50 })
  const id = await callServer('POST', order_create, request)
  await payAtCashier(id)
  advanceClock(10)
  const { list } = await callServer('GET', order_appraisal_page)
  const parcel = list!.find(({ orderId }) => orderId === id)!
  await callServer('POST', appraisal_deliver_refuse, { id: parcel.id })
  for (const refundState of [RefundState.toPay, RefundState.refunded]) {
    advanceClock(10)
    expect((await callServer('GET', api_orderRefund_page)).list![0]!.refundState).toBe(refundState)
  }
  const [refund] = (await callServer('GET', api_orderRefund_page)).list!
  expect(refund).toMatchObject({ orderId: id, refundState: RefundState.refunded, refundMoney })
  expect((await callServer('GET', order_detail, { id })).state).toBe(orderState)
  expect([await availableStock(RECORD_ID), await walletBalance()]).toEqual(stockAndBalanceBefore)
})

test.each([
  ['cancelled', (id: unknown) => callServer('POST', order_cancel, { id })],
  ['not paid within 30 minutes', async () => advanceClock(31 * 60)],
])('when an order is %s, its stock, coupon, balance payments and points are returned', async (_, endOrder) => {
  const ids = `${await addToCheckout(SLEEVES_ID, 2)},${await addToCheckout(MUG_ID)}`
  const usableCoupons = async (cartLineIds: string) =>
    (await callServer('GET', coupons_for_lines, { ids: cartLineIds })).filter((it) => it.isUse)
  const balances = async () => [
    await walletBalance(),
    await callServer('POST', offline_balance),
    await callServer('GET', points_balance),
  ]
  const stockBefore = await availableStock(SLEEVES_ID)
  const balancesBefore = await balances()
  const couponsBefore = await usableCoupons(ids)
  const [coupon] = couponsBefore
  const fields = { couponIds: coupon!.id, balancePayMoney: 20, offlinePaymentMoney: 10 }
  const id = await callServer('POST', order_create, await orderFields(ids, fields))
  expect(await balances()).toEqual([108.5, { kybalance: 70 }, Number(balancesBefore[2]) - 300])
  await endOrder(id)
  expect((await callServer('GET', order_detail, { id })).state).toBe(OrderState.cancelled)
  const couponsAfter = await usableCoupons(`${await addToCheckout(SLEEVES_ID, 2)},${await addToCheckout(MUG_ID)}`)
  expect([await availableStock(SLEEVES_ID), await balances()]).toEqual([stockBefore, balancesBefore])
  expect(couponsAfter).toHaveLength(couponsBefore.length)
  const [refundLog, paymentLog] = await callServer('POST', wallet_logs)
  expect([paymentLog!.changeMoney, refundLog!.changeMoney, refundLog!.currentMoney]).toEqual([-20, 20, 128.5])
  expect(await call('POST', order_pay, { id })).toMatchObject({ ok: false })
})

test("the cashier doesn't report success when the order was cancelled before the payment", async () => {
  const id = await callServer('POST', order_create, await orderFields(await addToCheckout(SLEEVES_ID)))
  const { payUrl } = await callServer('POST', order_pay, { id })
  await callServer('POST', order_cancel, { id })
  const response = await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
  const page = await (await server.request(response.headers.get('location')!)).text()
  expect([page.includes('支付成功'), page.includes('支付已结束')]).toEqual([false, true])
  expect(await callServer('POST', order_check, { id })).toEqual({ isSuccess: false })
})

const SOLD_OUT_ID = 57
const SAME_CITY_ONLY_ID = 4
test.each<[string, string, () => Promise<unknown>]>([
  [
    'cart items that were already ordered',
    '商品已下单或已从购物车移除，请重新选择',
    async () => {
      const request = await orderFields(await addToCheckout(SLEEVES_ID))
      await callServer('POST', order_create, request)
      return callServer('POST', order_create, request)
    },
  ],
  [
    "opening another user's order",
    '该订单不存在',
    async () => {
      const [ownOrder] = await callServer('GET', order_list)
      signInUser('13900000002')
      return callServer('GET', order_detail, { id: ownOrder!.id })
    },
  ],
  [
    'a quantity below 1',
    '购买数量至少为1件',
    async () => {
      const [line] = await callServer('GET', purchase_list)
      return callServer('POST', purchase_quantity, { id: line!.id, quantity: -3 })
    },
  ],
  [
    'a sold-out product',
    '动磁唱头替换唱针已售罄',
    () => callServer('POST', purchase_add, { productId: SOLD_OUT_ID, quantity: 1 }),
  ],
  [
    'cancelling a shipped order',
    '该订单待收货，不能取消',
    async () => {
      const [shippedOrder] = await callServer('GET', order_list, { state: OrderState.shipped })
      return callServer('POST', order_cancel, { id: shippedOrder!.id })
    },
  ],
  ['a quantity above the limit per purchase', '防静电唱片内袋 50枚装每次限购2件', () => addToCheckout(SLEEVES_ID, 3)],
  [
    "a delivery method that the product doesn't support",
    '橘子汽水不支持邮寄',
    async () => callServer('POST', order_create, await orderFields(await addToCheckout(SAME_CITY_ONLY_ID))),
  ],
  [
    'a delivery time that has passed',
    '所选送达时间已过，请重新选择',
    async () => {
      const noon = new Date(new Date().setHours(12))
      vi.setSystemTime(noon)
      const jsonDate = `${noon.getMonth() + 1}-${noon.getDate()} 9:00-10:00`
      return callServer(
        'POST',
        order_create,
        await orderFields(await addToCheckout(SAME_CITY_ONLY_ID), { mode: DeliveryMode.sameCity, jsonDate }),
      )
    },
  ],
  [
    'a wallet payment above the balance',
    '余额不足',
    async () =>
      callServer('POST', order_create, await orderFields(await addToCheckout(RECORD_ID), { balancePayMoney: 150 })),
  ],
  [
    'a wallet payment above the order total',
    '订单金额有变化，请确认后再提交',
    async () =>
      callServer('POST', order_create, await orderFields(await addToCheckout(SLEEVES_ID), { balancePayMoney: 60 })),
  ],
])('rejects %s with "%s"', async (_, message, sendRequest) => {
  await expect(sendRequest()).rejects.toThrow('refused')
  expect(toast.value?.message).toBe(message)
})
