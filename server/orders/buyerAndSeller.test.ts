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
import { OrderType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { sumInCents } from '../../src/utils/money'
import { connect, signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { STEP_DELAY_SECONDS } from './scheduleStep'

const [BUYER_PHONE, SELLER_PHONE, STORE_STAFF_PHONE] = ['13800000001', '13800000002', '13800000003']
/** A record that the seller offers: three copies at 429 yuan. */
const RECORD_ID = 2040
/** Two products of another supplier. The sleeves cost 39.90 yuan. */
const [SLEEVES_ID, OTHER_PRODUCT_ID] = [53, 51]

let server: ReturnType<typeof connect>['server']
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  ;({ server } = connect())
  signInUser(BUYER_PHONE)
})
afterEach(() => vi.useRealTimers())

/** Sends requests as another user, and then signs in the buyer again. */
async function runAs<Result>(mobile: string, action: () => Promise<Result>): Promise<Result> {
  signInUser(mobile)
  const result = await action()
  signInUser(BUYER_PHONE)
  return result
}
const availableStock = async (id: number) => {
  const { stock, payQuantity = 0 } = await callServer('GET', product_detail, { id })
  return stock - payQuantity
}
/** Orders products, with a coupon that takes 15.50 yuan off the order, and pays at the cashier. */
async function buyWithCoupon(
  products: { productId: number; quantity: number }[],
  fields: UntypedFields,
): Promise<number> {
  const cartLineIds: string[] = []
  for (const product of products) cartLineIds.push(await callServer('POST', purchase_buy, product))
  const ids = cartLineIds.join(',')
  const coupon = (await callServer('GET', coupons_for_lines, { ids })).find(
    (it) => it.isUse && it.couponAmount === 15.5,
  )
  const { id: addressId } = await callServer('GET', address_get_default)
  const orderType = OrderType.ordinary
  const order = { ids, orderType, merchantId: 1, addressId, couponIds: coupon!.id, ...fields }
  const id = Number(await callServer('POST', order_create, order))
  const { payUrl } = await callServer('POST', order_pay, { id })
  await server.request(payUrl!, { method: 'POST', body: new URLSearchParams({ paid: 'true' }) })
  return id
}
const fetchOrder = (id: number) => callServer('GET', order_detail, { id })

/** Requests a refund for one item of the first line of each given parcel, all in one submission. */
async function requestRefunds(orderId: number, parcelIds: Id[]) {
  const { deliverList = [] } = await fetchOrder(orderId)
  const jsonStr = JSON.stringify(
    deliverList
      .filter(({ id }) => parcelIds.includes(id))
      .map(({ id: deliverId, extendDTOList }) => ({
        deliverId,
        refundProductList: [{ orderProductId: extendDTOList![0]!.orderProductId, refundQuantity: 1 }],
      })),
  )
  await callServer('POST', refund_save, { orderId, refundType: RefundType.money, refundReason: 1, jsonStr })
}
/** Value of `checkState` in a seller's decision about a refund request. */
const APPROVED = 1
/**
 * Approves and pays all open refund requests of the order as the given user. Then advances the clock past the delay of
 * the automatic steps.
 */
async function approveRefunds(orderId: number, phone: string) {
  const { list = [] } = await callServer('GET', api_orderRefund_page)
  await runAs(phone, async () => {
    for (const { id } of list.filter((it) => it.orderId === orderId && it.refundState === RefundState.requested)) {
      const decision = { id, orderId, checkState: APPROVED, refundType: RefundType.money }
      await callServer('GET', refund_apply, decision)
      await callServer('POST', refund_pay, { ...decision, isExpressFee: 0, refundPayType: 1 })
    }
  })
  vi.setSystemTime(Date.now() + (STEP_DELAY_SECONDS + 1) * 1000)
}

test('buyer and seller see the same items and refunds of an order that is split, partly refunded and shipped', async () => {
  const stockBefore = await availableStock(RECORD_ID)
  const id = await buyWithCoupon(
    [
      { productId: RECORD_ID, quantity: 3 },
      { productId: SLEEVES_ID, quantity: 1 },
    ],
    { mode: DeliveryMode.mail },
  )
  const fetchParcelsToShip = () =>
    runAs(SELLER_PHONE, async () =>
      (await callServer('GET', order_deliver_list, { orderId: id })).list!.map((parcel) => ({
        ...parcel,
        quantities: parcel.extendDTOList!.map(({ deliverQuantity }) => deliverQuantity),
      })),
    )
  const [parcel] = await fetchParcelsToShip()
  // `currentQuantity` is the number of copies that move to the new parcel.
  const linesToSplit = parcel!.extendDTOList!.map((line) => ({ ...line, currentQuantity: 1 }))
  await runAs(SELLER_PHONE, () => callServer('POST', order_deliver_split, { ...parcel!, extendDTOList: linesToSplit }))
  const parcels = await fetchParcelsToShip()
  expect(parcels.map(({ quantities }) => quantities)).toEqual([[2], [1]])

  await requestRefunds(
    id,
    parcels.map((it) => it.id),
  )
  await approveRefunds(id, SELLER_PHONE)
  expect((await fetchParcelsToShip()).map(({ quantities }) => quantities)).toEqual([[1]])
  expect(await availableStock(RECORD_ID)).toBe(stockBefore - 1)
  const orderForBuyer = await fetchOrder(id)
  const orderForSeller = await runAs(SELLER_PHONE, () => fetchOrder(id))
  for (const { orderRefundList, products } of [orderForBuyer, orderForSeller]) {
    expect(orderRefundList!.map(({ refundMoney }) => refundMoney)).toEqual([429, 429])
    expect(products![0]).toMatchObject({ refundStock: 2 })
  }

  // Ship and refund the last copy too. The refunds then add up to the payment, and the seller earns nothing.
  const shipment = { id: parcel!.id, expressCode: 1, express: '顺丰速运', expressNo: 'SF1', pic: '/a.png' }
  await runAs(SELLER_PHONE, () => callServer('POST', order_deliver_send, shipment))
  await callServer('POST', order_receiving, { id })
  const fetchEarnings = async () =>
    (await runAs(SELLER_PHONE, () => callServer('GET', seller_earningsList, { limit: 50 }))).list!.find(
      (it) => it.orderId === id,
    )!
  const fetchNetEarnings = async () =>
    sumInCents((await fetchEarnings()).earningsMoney) - sumInCents((await fetchEarnings()).returnMoney)
  const earningsAfterServiceCharge = Math.round(429_00 * 0.95)
  expect([(await fetchOrder(id)).state, await fetchNetEarnings()]).toEqual([
    OrderState.completed,
    earningsAfterServiceCharge,
  ])
  await runAs(SELLER_PHONE, async () => {
    const coupons = await callServer('GET', seller_user_exemptCoupon)
    const serviceChargeCoupon = coupons.find(({ ruleList }) => ruleList![0]!.value === 'seller_service_charge')!
    await callServer('POST', seller_sellerUseCoupon, { orderId: id, couponIds: [serviceChargeCoupon.id] })
  })
  expect(await fetchNetEarnings()).toBe(429_00)
  await requestRefunds(id, [parcel!.id])
  await approveRefunds(id, SELLER_PHONE)
  const { payMoney, orderRefundList = [] } = await runAs(SELLER_PHONE, () => fetchOrder(id))
  expect(sumInCents(...orderRefundList.map((it) => it.refundMoney))).toBe(sumInCents(payMoney))
  expect(await fetchNetEarnings()).toBe(0)
})

test('store staff can hand over an order only after its refund request has ended; the refunded item stays in stock', async () => {
  const merchantId = await runAs(
    STORE_STAFF_PHONE,
    async () => (await callServer('GET', user_centre)).listMerchant![0]!.id,
  )
  const stockBefore = await availableStock(SLEEVES_ID)
  const id = await buyWithCoupon(
    [
      { productId: SLEEVES_ID, quantity: 2 },
      { productId: OTHER_PRODUCT_ID, quantity: 1 },
    ],
    { mode: DeliveryMode.pickup, merchantId },
  )
  // In this request, `mail` marks the goods as ready for pickup, and `pickup` as handed over.
  await runAs(STORE_STAFF_PHONE, () => callServer('POST', order_confirm, { id, mode: DeliveryMode.mail }))
  await requestRefunds(id, [(await fetchOrder(id)).deliverList![0]!.id])
  const handOver = () => runAs(STORE_STAFF_PHONE, () => call('POST', order_confirm, { id, mode: DeliveryMode.pickup }))
  expect([await handOver(), toast.value?.message]).toEqual([
    expect.objectContaining({ ok: false }),
    '该订单有售后申请待处理，请先处理售后',
  ])
  await approveRefunds(id, STORE_STAFF_PHONE)
  expect(await handOver()).toMatchObject({ ok: true })
  expect([(await fetchOrder(id)).state, await availableStock(SLEEVES_ID)]).toEqual([
    OrderState.received,
    stockBefore - 1,
  ])
})
