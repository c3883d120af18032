import { OrderType } from '../../../src/types/cart'
import { InvoiceState } from '../../../src/types/invoice'
import { OrderState, ShipmentState } from '../../../src/types/order'
import { type RefundMethod, RefundState, RefundType } from '../../../src/types/refund'
import { DeliveryMode } from '../../../src/types/shop'
import type { World } from '../../world'
import { addSampleOrder, type SampleOrder, type SampleRefund } from './sampleOrder'

const { pickup, sameCity } = DeliveryMode
const S = OrderState
const P = ShipmentState
const R = RefundState

const [BY_COURIER, TO_STORE, REFUSED_AT_DOOR] = [1, 2, 3] as const
const refundWithoutReturn = (state: RefundState, productIds?: number[]): SampleRefund => ({
  type: RefundType.money,
  state,
  productIds,
})
const refundWithReturn = (state: RefundState, method?: RefundMethod, productIds?: number[]): SampleRefund => ({
  type: RefundType.goods,
  state,
  method,
  productIds,
})
const refundOfDifference = (amount: number): SampleRefund => ({
  type: RefundType.difference,
  state: R.refunded,
  amount,
})

const invoice = (state: number) => ({ title: '上海散步者文化工作室', state, content: '音像制品' })

/** Covers the states of orders and after-sales requests. */
const sampleOrders: SampleOrder[] = [
  {
    state: S.completed,
    daysAgo: 60,
    productIds: [6, 53, 53],
    isEvaluated: true,
    invoice: invoice(InvoiceState.issued),
  },
  { state: S.completed, daysAgo: 50, productIds: [52], refund: refundOfDifference(8_00) },
  {
    state: S.completed,
    daysAgo: 45,
    productIds: [3, 55],
    withCoupon: true,
    invoice: invoice(InvoiceState.waiting),
    note: '麻烦多垫一层气泡膜，谢谢',
  },
  { state: S.cancelled, daysAgo: 40, productIds: [55] },
  { state: S.completed, daysAgo: 36, productIds: [53, 53, 9], refund: refundWithReturn(R.refunded, BY_COURIER, [53]) },
  { state: S.completed, daysAgo: 33, productIds: [51], skuIndex: 2, refund: refundWithReturn(R.refunded, BY_COURIER) },
  { state: S.completed, daysAgo: 31, productIds: [52], refund: refundWithoutReturn(R.failed) },
  { state: S.completed, daysAgo: 30, productIds: [52], refund: refundWithoutReturn(R.cancelled) },
  { state: S.completed, daysAgo: 27, productIds: [58, 58], refund: refundWithoutReturn(R.refused) },
  { state: S.closed, daysAgo: 25, productIds: [58] },
  { state: S.shipped, daysAgo: 20, productIds: [56], refund: refundWithReturn(R.toPay, BY_COURIER) },
  { state: S.prescriptionRejected, daysAgo: 18, productIds: [60] },
  { state: S.prescriptionFailed, daysAgo: 17, productIds: [60] },
  { state: S.prescriptionInReview, daysAgo: 16, productIds: [60, 60] },
  { state: S.toPrescribe, daysAgo: 15, productIds: [60] },
  { state: S.completed, daysAgo: 14, productIds: [61], orderType: OrderType.points },
  { state: S.completed, daysAgo: 13.5, productIds: [51, 51, 1], refund: refundWithReturn(R.approved, undefined, [51]) },
  { state: S.completed, daysAgo: 13, productIds: [10], refund: refundWithReturn(R.approved, BY_COURIER, [10]) },
  {
    state: S.completed,
    daysAgo: 12.5,
    productIds: [53, 53],
    refund: refundWithReturn(R.goodsOnTheirWay, BY_COURIER, [53, 53]),
  },
  {
    state: S.completed,
    daysAgo: 12,
    productIds: [52, 52],
    refund: refundWithReturn(R.goodsOnTheirWay, TO_STORE, [52]),
  },
  {
    state: S.shipped,
    daysAgo: 11.5,
    productIds: [56],
    refund: refundWithReturn(R.goodsReceived, REFUSED_AT_DOOR, [56]),
  },
  { state: S.completed, daysAgo: 11, productIds: [9], offline: 20_00, refund: refundWithoutReturn(R.paying, [9]) },
  { state: S.received, daysAgo: 10, productIds: [8], mode: pickup },
  { state: S.received, daysAgo: 9, productIds: [5] },
  { state: S.shipped, daysAgo: 8, productIds: [9, 52], appraisalType: 3 },
  { state: S.shipped, parcelStates: [P.completed, P.onItsWay], daysAgo: 7, productIds: [3, 58] },
  { state: S.shipped, daysAgo: 6, productIds: [1, 51, 53] },
  { state: S.toPickUp, daysAgo: 5.5, productIds: [61], mode: pickup, orderType: OrderType.points },
  { state: S.shipped, daysAgo: 4.6, productIds: [5], wallet: 81_50 },
  { state: S.shipped, daysAgo: 3, productIds: [4, 4], mode: sameCity, orderType: OrderType.timely },
  { state: S.shipped, daysAgo: 2.8, productIds: [83], orderType: OrderType.points },
  { state: S.toShip, parcelStates: [P.onItsWay, P.notShipped], daysAgo: 2.5, productIds: [5, 58] },
  { state: S.toShip, daysAgo: 2.2, productIds: [81, 81], orderType: OrderType.points },
  { state: S.toShip, daysAgo: 2, productIds: [10], refund: refundWithoutReturn(R.requested) },
  { state: S.toShip, daysAgo: 1.8, productIds: [3], appraisalType: 1, pendingAppraisal: true },
  { state: S.toPickUp, daysAgo: 1.5, productIds: [54], mode: pickup },
  { state: S.toShip, daysAgo: 1, productIds: [6], appraisalType: 3 },
  { state: S.toShip, daysAgo: 0.6, productIds: [2] },
  { state: S.toConfirm, daysAgo: 0.4, productIds: [56] },
  { state: S.unpaid, daysAgo: 0.003, productIds: [3, 52] },
]
/** Added last, because links and tests contain the numbers of the orders above. */
const laterSampleOrders: SampleOrder[] = [
  { state: S.toShip, daysAgo: 1.9, productIds: [52, 58], refund: refundWithoutReturn(R.inReview) },
  { state: S.inConsultation, daysAgo: 0.02, productIds: [60] },
]

function addOrders(world: World, userId: number, orders: SampleOrder[]) {
  const user = world.accounts.byId(userId)!
  const address = world.addresses.of(userId)[0]!
  const receiver = { name: address.name, phone: address.phone, address: address.address + address.house }
  for (const order of orders) addSampleOrder(world, user, receiver, order)
}
export const addSampleOrders = (world: World, userId: number) => addOrders(world, userId, sampleOrders)
/** Call this after all other sample orders have been placed, because their numbers would otherwise change. */
export const addLaterSampleOrders = (world: World, userId: number) => addOrders(world, userId, laterSampleOrders)
