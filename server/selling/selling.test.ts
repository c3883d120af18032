import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call, type Method } from '../../src/kit/http'
import { EarningsStatus, type FeeBreakdown } from '../../src/types/earnings'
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
import { APPRAISAL_GENRE, ShipmentState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'

const SELLER = '13800000002'
const OTHER_USERS = { seller: '13800000007', buyer: '13800000001', storeStaff: '13800000003' }
/** Value of `refundStates` for open after-sales requests. */
const UNDER_WAY = 1

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  connect()
  signInUser(SELLER)
})
afterEach(() => vi.useRealTimers())

const advanceSeconds = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)
const fetchParcelsToShip = async () =>
  (await callServer('GET', order_deliver_list, { isSupplier: 1, state: ShipmentState.notShipped })).list!
const shipment = { expressCode: 1, express: '顺丰速运', expressNo: 'SF1', pic: '/a.png' }
const expectRefusal = async (method: Method, path: Endpoint<unknown>, fields: object) => {
  expect(await call(method, path, { ...fields })).toMatchObject({ ok: false, reason: 'refused' })
}

test('a seller can split a parcel into valid quantities only, and ship each part only once', async () => {
  const parcel = (await fetchParcelsToShip()).find(({ extendDTOList = [] }) => extendDTOList.length === 3)!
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
    [ShipmentState.onItsWay, 'SF1'],
    [ShipmentState.notShipped, undefined],
  ])
})

test("a seller can ship appraised records only to the appraisal centre, and doesn't see the buyer's name", async () => {
  const parcel = (await fetchParcelsToShip()).find(({ genre }) => genre === APPRAISAL_GENRE)!
  const { id, orderId } = parcel
  await expectRefusal('POST', order_deliver_send, { ...shipment, id })
  expect(await callServer('GET', order_detail, { id: orderId })).toMatchObject({ name: '唱片鉴定中心' })
  await callServer('POST', order_deliver_save, { ...shipment, id })
  await expectRefusal('POST', order_deliver_save, { ...shipment, id })
  const fetchAppraisalStep = async () => (await callServer('GET', order_deliver_detail, { id })).deliverState
  const [inTransit, atAppraisalCentre, appraised] = [2, 3, 4]
  // The parcel arrives after three seconds, and is appraised after six.
  expect(await fetchAppraisalStep()).toBe(inTransit)
  advanceSeconds(3.5)
  expect(await fetchAppraisalStep()).toBe(atAppraisalCentre)
  advanceSeconds(3.5)
  expect(await fetchAppraisalStep()).toBe(appraised)
})

test('a seller can approve, receive and refund a return only in this order, and take each step only once', async () => {
  const { list = [] } = await callServer('GET', orderRefund_sell_page, { refundStates: UNDER_WAY })
  const pendingRequest = list.find(
    ({ refundState, refundType }) => refundState === RefundState.requested && refundType === RefundType.goods,
  )!
  const { id, orderId } = pendingRequest
  const decision = { id, orderId, checkState: 1, refundType: RefundType.goods }
  await callServer('GET', refund_apply, decision)
  await expectRefusal('GET', refund_apply, decision)
  await expectRefusal('POST', refund_pay, decision)

  const returnedRequest = list.find(({ refundState }) => refundState === RefundState.goodsOnTheirWay)!
  const returnDecision = { ...decision, id: returnedRequest.id, orderId: returnedRequest.orderId }
  const fetchState = async () => (await callServer('GET', store_refund_detail, { id: returnedRequest.id })).refundState
  await callServer('PUT', refund_goods, returnDecision)
  // After the goods have arrived, `refund_apply` approves the refund.
  await callServer('GET', refund_apply, returnDecision)
  expect(await fetchState()).toBe(RefundState.toPay)
  await callServer('POST', refund_pay, returnDecision)
  await expectRefusal('POST', refund_pay, returnDecision)
  // The payment provider pays after six seconds.
  advanceSeconds(7)
  expect(await fetchState()).toBe(RefundState.refunded)
})

test('a seller can use one coupon per order, which adds the waived fee to the earnings', async () => {
  const fetchUnsettledEarnings = async () =>
    (await callServer('GET', seller_earningsList, { status: EarningsStatus.unsettled, limit: 50 })).list!
  const unsettledEarnings = await fetchUnsettledEarnings()
  const totals = await callServer('GET', seller_earnings)
  const netEarnings = unsettledEarnings.map(
    ({ earningsMoney, returnMoney }) => Number(earningsMoney) - Number(returnMoney),
  )
  expect(netEarnings.reduce((total, it) => total + it, 0)).toBeCloseTo(Number(totals.noSettle))

  const orderWithoutRefund = unsettledEarnings.find(({ returnMoney }) => returnMoney === 0)!
  const { orderId, earningsMoney, serviceCharge } = orderWithoutRefund
  const fee = Number((JSON.parse(serviceCharge!) as FeeBreakdown).serviceCharge)
  const coupons = await callServer('GET', seller_user_exemptCoupon)
  const serviceChargeCoupons = coupons.filter(({ ruleList }) => ruleList![0]!.value === 'seller_service_charge')
  const couponRequest = (...usedCoupons: typeof coupons) => ({ orderId, couponIds: usedCoupons.map(({ id }) => id) })
  await expectRefusal('POST', seller_sellerUseCoupon, couponRequest(...serviceChargeCoupons))
  await callServer('POST', seller_sellerUseCoupon, couponRequest(serviceChargeCoupons[0]!))
  await expectRefusal('POST', seller_sellerUseCoupon, couponRequest(serviceChargeCoupons[1]!))
  const newEarnings = (await fetchUnsettledEarnings()).find((it) => it.orderId === orderId)!
  expect(newEarnings).toMatchObject({ exemptMoney: fee })
  expect(newEarnings.earningsMoney).toBeCloseTo(Number(earningsMoney) + fee)
  expect((await callServer('GET', seller_earnings)).noSettle).toBeCloseTo(Number(totals.noSettle) + fee)
})

test("other sellers, buyers and store staff have no access to a seller's orders, parcels and after-sales requests", async () => {
  const parcel = (await fetchParcelsToShip())[0]!
  const refund = (await callServer('GET', orderRefund_sell_page)).list![0]!
  for (const phone of Object.values(OTHER_USERS)) {
    signInUser(phone)
    expect(await callServer('GET', order_sell_list)).not.toContainEqual(expect.objectContaining({ id: parcel.orderId }))
    await expectRefusal('GET', order_detail, { id: parcel.orderId })
    await expectRefusal('POST', order_parcels, { id: parcel.orderId })
    for (const path of [order_deliver_detail, parcel_detail]) await expectRefusal('GET', path, { id: parcel.id })
    await expectRefusal('POST', order_deliver_send, { ...shipment, id: parcel.id })
    await expectRefusal('GET', store_refund_detail, { id: refund.id })
    await expectRefusal('GET', refund_apply, { id: refund.id, checkState: 1 })
  }
})
