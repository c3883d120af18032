import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { CartType } from '../../src/types/cart'
import { RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { Scheduler } from '../scheduler'
import { createWorld } from '../createWorld'
import { total } from '../shop/products'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import { totalPayment, type ShopOrder } from './orders'
import { placeOrder } from './ordering'
import { awaitPayment, recordPayment } from './orderSteps'
import { requestRefundPerParcel, requestRefund, cancelRefund, advanceRefund } from './refundSteps'
import { hasEnded, openOrPaidRefunds } from './refunds'
import { soldOrders } from './orderViews'
import { refundableItems } from './remainingGoods'

let world: World
let buyer: Account
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  world = { ...createWorld(), scheduler: new Scheduler() }
  buyer = world.accounts.findOrCreateByMobile('13800000001')
})
afterEach(() => vi.useRealTimers())

/** Ids of products of four different suppliers, all with shipping costs. Two of the records are used. */
const [BRUSH, NEW_RECORD, USED_RECORD, OTHER_USED_RECORD] = [52, 5, 1021, 1051]

/** Places and pays an order with one item of each product and a coupon that takes 15.50 yuan off the order. */
function buy(productIds: number[]) {
  const lines = productIds.map((productId) => {
    const skuId = world.products.get(productId).skus[0]!.id
    const line = { userId: buyer.id, productId, skuId, quantity: 1, merchantId: 1 }
    return world.carts.add({ ...line, purchaseType: CartType.shop, isDirect: true })
  })
  const discountCouponId = 4
  world.coupons.give(buyer.id, discountCouponId)
  const couponIds = world.coupons
    .unusedOf(buyer.id)
    .slice(0, 1)
    .map(({ id }) => id)
  const receiver = { name: '好友', phone: '13900000002', address: '上海市示例路 1 号', merchantId: 1, note: '' }
  const choices = { wallet: 0, offline: 0, appraisalType: 0, orderType: 1, couponIds, mode: DeliveryMode.mail }
  const id = placeOrder({ world, user: buyer }, lines, { ...receiver, ...choices })
  awaitPayment(world, id)
  recordPayment(world, id)
  return world.orders.get(id)
}
/** The order as each supplier sees it. */
const supplierViews = ({ id, lines }: Row<ShopOrder>) =>
  lines.map(({ goods: { supplierId } }) => soldOrders(world, { ...buyer, supplierId }).find((it) => it.id === id)!)

test.each([
  ['two', [BRUSH, NEW_RECORD]],
  ['three', [BRUSH, USED_RECORD, OTHER_USED_RECORD]],
  ['four', [BRUSH, NEW_RECORD, USED_RECORD, OTHER_USED_RECORD]],
])('the amounts that %s suppliers see for their parts of an order add up to the amount paid', (_, productIds) => {
  const order = buy(productIds)
  expect(total(supplierViews(order).map(totalPayment))).toBe(totalPayment(order))
})

type Step = (order: Row<ShopOrder>) => void
const requestForParcel =
  (index: number): Step =>
  ({ id, parcels }) =>
    void requestRefund(world, id, { type: RefundType.money, parcelId: parcels[index]!.id })
/** Creates one request for each parcel, in a single submission. */
const requestForAll: Step = (order) =>
  requestRefundPerParcel(world, order.id, { type: RefundType.money }, refundableItems(order))
const cancelFirst: Step = ({ refunds }) => cancelRefund(world, refunds[0]!.id)
const refundLatest: Step = ({ refunds }) =>
  advanceRefund(world, refunds.filter((it) => !hasEnded(it)).at(-1)!.id, RefundState.refunded)

/** The expected fees are those in each request that hasn't been cancelled, in cents. 22 yuan is the shipping cost. */
test.each<[string, Step[], fees: number[]]>([
  ['two separate requests, the first one cancelled', [requestForParcel(0), requestForParcel(1), cancelFirst], [0]],
  ['two simultaneous requests, one cancelled', [requestForAll, cancelFirst], [0]],
  ['two simultaneous requests, one refunded and the other cancelled', [requestForAll, refundLatest, cancelFirst], [0]],
  ['two simultaneous requests, both refunded', [requestForAll, refundLatest, refundLatest], [22_00, 0]],
  [
    'a second request after the first one was refunded',
    [requestForParcel(0), refundLatest, requestForParcel(1)],
    [0, 22_00],
  ],
])('refunds the shipping cost only when nothing is left to ship: %s', (_, steps, fees) => {
  const { id } = buy([BRUSH, NEW_RECORD])
  for (const step of steps) step(world.orders.get(id))
  const order = world.orders.get(id)
  const refunds = openOrPaidRefunds(order.refunds)
  expect(refunds.map((it) => it.fees)).toEqual(fees)
  if (refunds.length > 1) expect(total(refunds.map(({ money }) => money))).toBe(totalPayment(order))
  // Suppliers see the full amount that the buyer gets.
  expect(supplierViews(order).flatMap((it) => it.refunds)).toEqual(order.refunds)
})
