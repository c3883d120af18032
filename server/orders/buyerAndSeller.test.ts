import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call } from '../../src/kit/http'
import type { Id } from '../../src/types/account'
import {
  address_get_default,
  api_orderRefund_page,
  coupons_for_lines,
  order_confirm,
  order_create,
  order_deliver_list,
  order_deliver_send,
  order_deliver_split,
  order_detail,
  order_pay,
  order_receiving,
  product_detail,
  purchase_buy,
  refund_apply,
  refund_pay,
  refund_save,
  seller_earningsList,
  seller_sellerUseCoupon,
  seller_user_exemptCoupon,
  user_centre,
} from '../../src/types/endpoints'
import type { UntypedFields } from '../../src/types/endpoint'
import { toast } from '../../src/kit/toasts'
import { OrderState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { sumInCents } from '../../src/utils/money'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'

const [BUYER, SELLER, STAFF] = ['13800000001', '13800000002', '13800000003']
/** Record of the seller: three copies at 429 yuan. */
const RECORD = 2040
/** Products of other suppliers; the sleeves cost 39.90 yuan. */
const [SLEEVES, OTHER_PRODUCT] = [53, 51]

let server: ReturnType<typeof connect>['server']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;({ server } = connect())
  signInUser(BUYER)
})
afterEach(() => vi.useRealTimers())

/** Runs requests as another user. */
async function runAs<Result>(mobile: string, action: () => Promise<Result>): Promise<Result> {
  signInUser(mobile)
  const result = await action()
  signInUser(BUYER)
  return result
}
const availableStock = async (id: number) => {
  const { stock, payQuantity = 0 } = await callServer('GET', product_detail, { id })
  return stock - payQuantity
}
async function buyWithCoupon(goods: [product: number, quantity: number][], fields: UntypedFields): Promise<number> {
  const lines: string[] = []
  for (const [productId, quantity] of goods) lines.push(await callServer('POST', purchase_buy, { productId, quantity }))
  const ids = lines.join(',')
  const coupon = (await callServer('GET', coupons_for_lines, { ids })).find(
    (it) => it.isUse && it.couponAmount === 15.5,
  )
  const { id: addressId } = await callServer('GET', address_get_default)
  const order = { ids, orderType: 1, merchantId: 1, addressId, couponIds: coupon!.id, ...fields }
  const id = Number(await callServer('POST', order_create, order))
  const { payUrl } = await callServer('POST', order_pay, { id })
  await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
  return id
}
const fetchOrder = (id: number) => callServer('GET', order_detail, { id })

/** Requests a refund for one piece of the first line of each parcel, all in one submission. */
async function requestRefunds(orderId: number, parcels: Id[]) {
  const { deliverList = [] } = await fetchOrder(orderId)
  const jsonStr = JSON.stringify(
    deliverList
      .filter(({ id }) => parcels.includes(id))
      .map(({ id: deliverId, extendDTOList }) => ({
        deliverId,
        refundProductList: [{ orderProductId: extendDTOList![0]!.orderProductId, refundQuantity: 1 }],
      })),
  )
  await callServer('POST', refund_save, { orderId, refundType: RefundType.money, refundReason: 1, jsonStr })
}
/**
 * Approves and pays all open refund requests of the order as the given user. Then advances the clock past the delay of
 * the automatic steps.
 */
async function approveRefunds(orderId: number, person: string) {
  const { list = [] } = await callServer('GET', api_orderRefund_page)
  await runAs(person, async () => {
    for (const { id } of list.filter((it) => it.orderId === orderId && it.refundState === RefundState.requested)) {
      const decision = { id, orderId, checkState: 1, refundType: RefundType.money }
      await callServer('GET', refund_apply, decision)
      await callServer('POST', refund_pay, { ...decision, isExpressFee: 0, refundPayType: 1 })
    }
  })
  vi.setSystemTime(Date.now() + 7000)
}

test('a split, partly refunded and shipped order has the same items, amounts and stock for buyer and seller', async () => {
  const stock = await availableStock(RECORD)
  const id = await buyWithCoupon(
    [
      [RECORD, 3],
      [SLEEVES, 1],
    ],
    { mode: DeliveryMode.mail },
  )
  const parcelsToShip = () =>
    runAs(SELLER, async () =>
      (await callServer('GET', order_deliver_list, { orderId: id })).list!.map((parcel) => ({
        ...parcel,
        pieces: parcel.extendDTOList!.map(({ deliverQuantity }) => deliverQuantity),
      })),
    )
  const [parcel] = await parcelsToShip()
  const lines = parcel!.extendDTOList!.map((line) => ({ ...line, currentQuantity: 1 }))
  await runAs(SELLER, () => callServer('POST', order_deliver_split, { ...parcel!, extendDTOList: lines }))
  const parcels = await parcelsToShip()
  expect(parcels.map(({ pieces }) => pieces)).toEqual([[2], [1]])

  await requestRefunds(
    id,
    parcels.map((it) => it.id),
  )
  await approveRefunds(id, SELLER)
  expect((await parcelsToShip()).map(({ pieces }) => pieces)).toEqual([[1]])
  expect(await availableStock(RECORD)).toBe(stock - 1)
  const buyerView = await fetchOrder(id)
  const sellerView = await runAs(SELLER, () => fetchOrder(id))
  const refunds = (order: typeof buyerView) => order.orderRefundList!.map(({ refundMoney }) => refundMoney)
  expect([refunds(buyerView), buyerView.products![0]]).toEqual([
    [429, 429],
    expect.objectContaining({ refundStock: 2 }),
  ])
  expect([refunds(sellerView), sellerView.products![0]]).toEqual([
    [429, 429],
    expect.objectContaining({ refundStock: 2 }),
  ])

  // Ship the last copy and refund it too: the refunds add up to the payment, and the seller keeps nothing.
  const shipment = { id: parcel!.id, expressCode: 1, express: '顺丰速运', expressNo: 'SF1', pic: '/a.png' }
  await runAs(SELLER, () => callServer('POST', order_deliver_send, shipment))
  await callServer('POST', order_receiving, { id })
  const fetchEarnings = async () =>
    (await runAs(SELLER, () => callServer('GET', seller_earningsList, { limit: 50 }))).list!.find(
      (it) => it.orderId === id,
    )!
  const netEarnings = async () =>
    sumInCents((await fetchEarnings()).earningsMoney) - sumInCents((await fetchEarnings()).returnMoney)
  expect([(await fetchOrder(id)).state, await netEarnings()]).toEqual([OrderState.completed, Math.round(429_00 * 0.95)])
  await runAs(SELLER, async () => {
    const coupons = await callServer('GET', seller_user_exemptCoupon)
    const waiver = coupons.find(({ ruleList }) => ruleList![0]!.value === 'seller_service_charge')!
    await callServer('POST', seller_sellerUseCoupon, { orderId: id, couponIds: [waiver.id] })
  })
  expect(await netEarnings()).toBe(429_00)
  await requestRefunds(id, [parcel!.id])
  await approveRefunds(id, SELLER)
  const { payMoney, orderRefundList = [] } = await runAs(SELLER, () => fetchOrder(id))
  expect(sumInCents(...orderRefundList.map((it) => it.refundMoney))).toBe(sumInCents(payMoney))
  expect(await netEarnings()).toBe(0)
})

test('blocks the pickup of an order with an open refund request, and hands over the other items afterwards', async () => {
  const merchantId = await runAs(STAFF, async () => (await callServer('GET', user_centre)).listMerchant![0]!.id)
  const stock = await availableStock(SLEEVES)
  const id = await buyWithCoupon(
    [
      [SLEEVES, 2],
      [OTHER_PRODUCT, 1],
    ],
    { mode: DeliveryMode.pickup, merchantId },
  )
  await runAs(STAFF, () => callServer('POST', order_confirm, { id, mode: DeliveryMode.mail }))
  await requestRefunds(id, [(await fetchOrder(id)).deliverList![0]!.id])
  const handOver = () => runAs(STAFF, () => call('POST', order_confirm, { id, mode: DeliveryMode.pickup }))
  expect([await handOver(), toast.value?.message]).toEqual([
    expect.objectContaining({ ok: false }),
    '该订单有售后申请待处理，请先处理售后',
  ])
  await approveRefunds(id, STAFF)
  expect(await handOver()).toMatchObject({ ok: true })
  expect([(await fetchOrder(id)).state, await availableStock(SLEEVES)]).toEqual([OrderState.received, stock - 1])
})
