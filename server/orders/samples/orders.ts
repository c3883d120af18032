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

const [byCourier, toStore, refusedAtDoor] = [1, 2, 3] as const
const moneyBack = (state: RefundState, of?: number[]): SampleRefund => ({ type: RefundType.money, state, of })
const sentBack = (state: RefundState, method?: RefundMethod, of?: number[]): SampleRefund => ({
  type: RefundType.goods,
  state,
  method,
  of,
})
const difference = (money: number): SampleRefund => ({ type: RefundType.difference, state: R.refunded, money })

const invoice = (state: number) => ({ title: '上海散步者文化工作室', state, content: '音像制品' })

/** Covers the states of orders and after-sales requests. */
const samples: SampleOrder[] = [
  { state: S.completed, ago: 60, goods: [6, 53, 53], isEvaluated: true, invoice: invoice(InvoiceState.issued) },
  { state: S.completed, ago: 50, goods: [52], refund: difference(8_00) },
  {
    state: S.completed,
    ago: 45,
    goods: [3, 55],
    withCoupon: true,
    invoice: invoice(InvoiceState.waiting),
    note: '麻烦多垫一层气泡膜，谢谢',
  },
  { state: S.cancelled, ago: 40, goods: [55] },
  { state: S.completed, ago: 36, goods: [53, 53, 9], refund: sentBack(R.refunded, byCourier, [53]) },
  { state: S.completed, ago: 33, goods: [51], sku: 2, refund: sentBack(R.refunded, byCourier) },
  { state: S.completed, ago: 31, goods: [52], refund: moneyBack(R.failed) },
  { state: S.completed, ago: 30, goods: [52], refund: moneyBack(R.cancelled) },
  { state: S.completed, ago: 27, goods: [58, 58], refund: moneyBack(R.refused) },
  { state: S.closed, ago: 25, goods: [58] },
  { state: S.shipped, ago: 20, goods: [56], refund: sentBack(R.toPay, byCourier) },
  { state: S.prescriptionRejected, ago: 18, goods: [60] },
  { state: S.prescriptionFailed, ago: 17, goods: [60] },
  { state: S.prescriptionInReview, ago: 16, goods: [60, 60] },
  { state: S.toPrescribe, ago: 15, goods: [60] },
  { state: S.completed, ago: 14, goods: [61], orderType: OrderType.points },
  { state: S.completed, ago: 13.5, goods: [51, 51, 1], refund: sentBack(R.approved, undefined, [51]) },
  { state: S.completed, ago: 13, goods: [10], refund: sentBack(R.approved, byCourier, [10]) },
  { state: S.completed, ago: 12.5, goods: [53, 53], refund: sentBack(R.goodsOnTheirWay, byCourier, [53, 53]) },
  { state: S.completed, ago: 12, goods: [52, 52], refund: sentBack(R.goodsOnTheirWay, toStore, [52]) },
  { state: S.shipped, ago: 11.5, goods: [56], refund: sentBack(R.goodsReceived, refusedAtDoor, [56]) },
  { state: S.completed, ago: 11, goods: [9], offline: 20_00, refund: moneyBack(R.paying, [9]) },
  { state: S.received, ago: 10, goods: [8], mode: pickup },
  { state: S.received, ago: 9, goods: [5] },
  { state: S.shipped, ago: 8, goods: [9, 52], isAppraisal: 3 },
  { state: S.shipped, parcels: [P.completed, P.onItsWay], ago: 7, goods: [3, 58] },
  { state: S.shipped, ago: 6, goods: [1, 51, 53] },
  { state: S.toPickUp, ago: 5.5, goods: [61], mode: pickup, orderType: OrderType.points },
  { state: S.shipped, ago: 4.6, goods: [5], wallet: 81_50 },
  { state: S.shipped, ago: 3, goods: [4, 4], mode: sameCity, orderType: OrderType.timely },
  { state: S.shipped, ago: 2.8, goods: [83], orderType: OrderType.points },
  { state: S.toShip, parcels: [P.onItsWay, P.notShipped], ago: 2.5, goods: [5, 58] },
  { state: S.toShip, ago: 2.2, goods: [81, 81], orderType: OrderType.points },
  { state: S.toShip, ago: 2, goods: [10], refund: moneyBack(R.asked) },
  { state: S.toShip, ago: 1.8, goods: [3], isAppraisal: 1, isInAppraisal: true },
  { state: S.toPickUp, ago: 1.5, goods: [54], mode: pickup },
  { state: S.toShip, ago: 1, goods: [6], isAppraisal: 3 },
  { state: S.toShip, ago: 0.6, goods: [2] },
  { state: S.toConfirm, ago: 0.4, goods: [56] },
  { state: S.unpaid, ago: 0.003, goods: [3, 52] },
]
/** Samples that were added after links and tests had started to use the numbers of the other orders. */
const laterSamples: SampleOrder[] = [
  { state: S.toShip, ago: 1.9, goods: [52, 58], refund: moneyBack(R.inReview) },
  { state: S.inConsultation, ago: 0.02, goods: [60] },
]

function addOrders(world: World, userId: number, orders: SampleOrder[]) {
  const user = world.accounts.byId(userId)!
  const address = world.addresses.of(userId)[0]!
  const receiver = { name: address.name, phone: address.phone, address: address.address + address.house }
  for (const order of orders) addSampleOrder(world, user, receiver, order)
}
export const addSampleOrders = (world: World, userId: number) => addOrders(world, userId, samples)
/** Must run after all other orders have been placed, whose numbers would otherwise change. */
export const addLaterSampleOrders = (world: World, userId: number) => addOrders(world, userId, laterSamples)
