import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call, type Method } from '../../src/kit/http'
import type { FeeBreakdown } from '../../src/types/earnings'
import type { Endpoint } from '../../src/types/endpoint'
import {
  order_deliver_detail,
  order_deliver_list,
  order_deliver_save,
  order_deliver_send,
  order_deliver_split,
  order_detail,
  order_parcels,
  order_sell_list,
  orderRefund_sell_page,
  parcel_detail,
  refund_apply,
  refund_goods,
  refund_pay,
  seller_earnings,
  seller_earningsList,
  seller_sellerUseCoupon,
  seller_user_exemptCoupon,
  store_refund_detail,
} from '../../src/types/endpoints'
import { RefundState } from '../../src/types/refund'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'

const SELLER = '13800000002'
const OTHER_SELLER = '13800000007'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(SELLER)
})
afterEach(() => vi.useRealTimers())

const parcelsToShip = async () => (await callServer('GET', order_deliver_list, { isSupplier: 1, state: 1 })).list!
const shipment = { expressCode: 1, express: '顺丰速运', expressNo: 'SF1', pic: '/a.png' }
const expectRefusal = async (method: Method, path: Endpoint<unknown>, fields: object) => {
  expect(await call(method, path, { ...fields })).toMatchObject({ ok: false, reason: 'refused' })
}

test('splits a parcel only into valid quantities, and ships each part only once', async () => {
  const parcel = (await parcelsToShip()).find(({ extendDTOList = [] }) => extendDTOList.length === 3)!
  const { orderId } = parcel
  const fetchQuantities = async () =>
    (await callServer('GET', order_deliver_list, { orderId })).list!.map(({ extendDTOList = [] }) =>
      extendDTOList.map(({ deliverQuantity }) => deliverQuantity),
    )
  expect(await fetchQuantities()).toEqual([[2, 2, 1]])
  const splitRequest = (...quantities: number[]) => ({
    ...parcel,
    extendDTOList: parcel.extendDTOList!.map((line, index) => ({ ...line, currentQuantity: quantities[index] })),
  })
  for (const invalidRequest of [
    splitRequest(3, 0, 0),
    splitRequest(-1, 1, 1),
    splitRequest(0.5, 0, 0),
    splitRequest(0, 0, 0),
    splitRequest(2, 2, 1),
  ])
    await expectRefusal('POST', order_deliver_split, invalidRequest)
  await callServer('POST', order_deliver_split, splitRequest(1, 2, 0))
  await expectRefusal('POST', order_deliver_split, splitRequest(1, 2, 0))
  expect(await fetchQuantities()).toEqual([
    [1, 1],
    [1, 2],
  ])

  await callServer('POST', order_deliver_send, { ...shipment, id: parcel.id })
  await expectRefusal('POST', order_deliver_send, { ...shipment, id: parcel.id })
  const order = await callServer('GET', order_detail, { id: orderId })
  expect(order.deliverList!.map(({ state, expressNo }) => [state, expressNo])).toEqual([
    [2, 'SF1'],
    [1, undefined],
  ])
})

test("appraised products ship to the appraisal centre, and the seller never sees the buyer's details", async () => {
  const parcel = (await parcelsToShip()).find(({ genre }) => genre === 1)!
  const { id, orderId } = parcel
  await expectRefusal('POST', order_deliver_send, { ...shipment, id })
  expect(await callServer('GET', order_detail, { id: orderId })).toMatchObject({ name: '唱片鉴定中心' })
  await callServer('POST', order_deliver_save, { ...shipment, id })
  await expectRefusal('POST', order_deliver_save, { ...shipment, id })
  const steps: number[] = []
  for (let step = 0; step < 3; step++) {
    steps.push((await callServer('GET', order_deliver_detail, { id })).deliverState)
    vi.setSystemTime(Date.now() + 3500)
  }
  expect(steps).toEqual([2, 3, 4])
})

test('a return is approved, received and refunded, and each step is accepted only once', async () => {
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { refundStates: 1 })
  const pendingRequest = list.find(
    ({ refundState, refundType }) => refundState === RefundState.requested && refundType === 2,
  )!
  const { id, orderId } = pendingRequest
  const decision = { id, orderId, checkState: 1, refundType: 2 }
  await callServer('GET', refund_apply, decision)
  await expectRefusal('GET', refund_apply, decision)
  await expectRefusal('POST', refund_pay, decision)

  const returnedRequest = list.find(({ refundState }) => refundState === RefundState.goodsOnTheirWay)!
  const returnDecision = { ...decision, id: returnedRequest.id, orderId: returnedRequest.orderId }
  const state = async () => (await callServer('GET', store_refund_detail, { id: returnedRequest.id })).refundState
  await callServer('PUT', refund_goods, returnDecision)
  await callServer('GET', refund_apply, returnDecision)
  expect(await state()).toBe(RefundState.toPay)
  await callServer('POST', refund_pay, returnDecision)
  await expectRefusal('POST', refund_pay, returnDecision)
  vi.setSystemTime(Date.now() + 7000)
  expect(await state()).toBe(RefundState.refunded)
})

test('a seller can use one coupon per order, which adds the waived fee to the earnings from the order and to the total', async () => {
  const fetchOpenEarnings = async () => (await callServer('GET', seller_earningsList, { status: 0, limit: 50 })).list!
  const openEarnings = await fetchOpenEarnings()
  const sums = await callServer('GET', seller_earnings)
  const netEarnings = openEarnings.map(({ earningsMoney, returnMoney }) => Number(earningsMoney) - Number(returnMoney))
  expect(netEarnings.reduce((total, it) => total + it, 0)).toBeCloseTo(Number(sums.noSettle))

  const { orderId, earningsMoney } = openEarnings.find(({ returnMoney }) => returnMoney === 0)!
  const fee = Number(
    (JSON.parse(openEarnings.find((it) => it.orderId === orderId)!.serviceCharge!) as FeeBreakdown).serviceCharge,
  )
  const coupons = await callServer('GET', seller_user_exemptCoupon)
  const serviceChargeCoupons = coupons.filter(({ ruleList }) => ruleList![0]!.value === 'seller_service_charge')
  const couponRequest = (...used: typeof coupons) => ({ orderId, couponIds: used.map(({ id }) => id) })
  await expectRefusal('POST', seller_sellerUseCoupon, couponRequest(...serviceChargeCoupons))
  await callServer('POST', seller_sellerUseCoupon, couponRequest(serviceChargeCoupons[0]!))
  await expectRefusal('POST', seller_sellerUseCoupon, couponRequest(serviceChargeCoupons[1]!))
  const after = (await fetchOpenEarnings()).find((it) => it.orderId === orderId)!
  expect(after).toMatchObject({ exemptMoney: fee })
  expect(after.earningsMoney).toBeCloseTo(Number(earningsMoney) + fee)
  expect((await callServer('GET', seller_earnings)).noSettle).toBeCloseTo(Number(sums.noSettle) + fee)
})

test("denies other sellers and buyers access to a seller's orders, parcels and refunds", async () => {
  const parcel = (await parcelsToShip())[0]!
  const refund = (await callServer('GET', orderRefund_sell_page)).list![0]!
  for (const person of [OTHER_SELLER, '13800000001', '13800000003']) {
    signInUser(person)
    expect(await callServer('GET', order_sell_list)).not.toContainEqual(expect.objectContaining({ id: parcel.orderId }))
    await expectRefusal('GET', order_detail, { id: parcel.orderId })
    await expectRefusal('POST', order_parcels, { id: parcel.orderId })
    for (const path of [order_deliver_detail, parcel_detail]) await expectRefusal('GET', path, { id: parcel.id })
    await expectRefusal('POST', order_deliver_send, { ...shipment, id: parcel.id })
    await expectRefusal('GET', store_refund_detail, { id: refund.id })
    await expectRefusal('GET', refund_apply, { id: refund.id, checkState: 1 })
  }
})
