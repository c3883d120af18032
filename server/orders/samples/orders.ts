import { OrderType, PurchaseType } from '../../../src/types/cart'
import type { Address } from '../../../src/types/checkout'
import { OrderState } from '../../../src/types/order'
import { type RefundMethod, RefundState, RefundType } from '../../../src/types/refund'
import { DeliveryMode } from '../../../src/types/shop'
import { Agenda } from '../../agenda'
import { fromNow } from '../../time'
import type { World } from '../../world'
import { placeOrder } from '../ordering'
import {
  awaitPayment,
  cancelOrder,
  handOver,
  makeReady,
  orderPaid,
  receive,
  reportAppraisal,
  shipParcel,
} from '../orderSteps'
import { askRefund, moveRefund } from '../refundSteps'

const { pickup, mail, sameCity } = DeliveryMode
const S = OrderState
const R = RefundState
const BY_COURIER = 1

export interface SampleOrder {
  state: number
  /** Days since it was placed. */
  ago: number
  /** Products, how many of them, and which of their SKUs. */
  goods: [productId: number, quantity: number, sku?: number][]
  mode?: DeliveryMode
  orderType?: OrderType
  isAppraisal?: number
  /** Cents from the wallet. */
  wallet?: number
  /** The first coupon that the user has received. */
  withCoupon?: true
  isEvaluated?: true
  note?: string
  /** A request for the whole order, and the states through which it has gone. */
  refund?: { type: number; method?: RefundMethod; steps: number[] }
}

type Receiver = Pick<Address, 'name' | 'phone' | 'address' | 'house'>

/** An order in every state, the oldest first. */
const samples: SampleOrder[] = [
  {
    state: S.completed,
    ago: 60,
    goods: [
      [6, 1],
      [53, 2],
    ],
    isEvaluated: true,
  },
  {
    state: S.completed,
    ago: 45,
    goods: [
      [3, 1],
      [55, 1],
    ],
    withCoupon: true,
    note: '麻烦多垫一层气泡膜，谢谢',
  },
  { state: S.cancelled, ago: 40, goods: [[55, 1]] },
  {
    state: S.completed,
    ago: 33,
    goods: [[51, 1, 2]],
    refund: {
      type: RefundType.goods,
      method: BY_COURIER,
      steps: [R.asked, R.approved, R.goodsOnTheirWay, R.goodsReceived, R.toPay, R.refunded],
    },
  },
  { state: S.completed, ago: 30, goods: [[52, 1]], refund: { type: RefundType.money, steps: [R.asked, R.cancelled] } },
  { state: S.completed, ago: 27, goods: [[58, 2]], refund: { type: RefundType.money, steps: [R.asked, R.refused] } },
  { state: 9, ago: 25, goods: [[58, 1]] },
  {
    state: S.shipped,
    ago: 20,
    goods: [[56, 1]],
    refund: {
      type: RefundType.goods,
      method: BY_COURIER,
      steps: [R.asked, R.approved, R.goodsOnTheirWay, R.goodsReceived, R.toPay],
    },
  },
  { state: S.prescriptionRejected, ago: 18, goods: [[60, 1]] },
  { state: S.prescriptionFailed, ago: 17, goods: [[60, 1]] },
  { state: S.prescriptionInReview, ago: 16, goods: [[60, 2]] },
  { state: S.toPrescribe, ago: 15, goods: [[60, 1]] },
  { state: S.received, ago: 10, goods: [[8, 1]], mode: pickup },
  {
    state: S.shipped,
    ago: 6,
    goods: [
      [1, 1],
      [51, 1],
      [53, 1],
    ],
  },
  { state: S.shipped, ago: 4.6, goods: [[5, 1]], wallet: 8150 },
  { state: S.shipped, ago: 3, goods: [[4, 2]], mode: sameCity, orderType: OrderType.timely },
  { state: S.toShip, ago: 2, goods: [[10, 1]], refund: { type: RefundType.money, steps: [R.asked] } },
  { state: S.toPickUp, ago: 1.5, goods: [[54, 1]], mode: pickup },
  { state: S.toShip, ago: 1, goods: [[6, 1]], isAppraisal: 3 },
  { state: S.toShip, ago: 0.6, goods: [[2, 1]] },
  { state: 2, ago: 0.4, goods: [[56, 1]] },
  {
    state: S.unpaid,
    ago: 0.003,
    goods: [
      [3, 1],
      [52, 1],
    ],
  },
]

const TRACK_PACE = 7 * 60

const MOVING: number[] = [S.toShip, S.toPickUp, S.shipped, S.received, S.completed]

/** Takes an order as far as its sample says. */
function advance(world: World, id: number, { state, ago, isEvaluated }: SampleOrder) {
  const time = (share: number) => fromNow(-ago * share)
  if (state === S.unpaid) return
  if (state === S.cancelled) return cancelOrder(world, id)
  orderPaid(world, id, time(0.999))
  if (!MOVING.includes(state)) return void world.orders.change(id, { halt: state })
  const { mode, parcels } = world.orders.get(id)
  for (const parcel of parcels) if (parcel.appraisal) reportAppraisal(world, parcel.id)
  if (mode === pickup) makeReady(world, id)
  if (mode === pickup && state >= S.received) handOver(world, id, time(0.6))
  if (mode !== pickup && state >= S.shipped)
    for (const parcel of parcels) shipParcel(world, parcel.id, time(0.8), TRACK_PACE)
  if (state === S.completed) receive(world, id)
  world.orders.change(id, { isEvaluated })
}

function askBack(world: World, id: number, { ago, refund }: SampleOrder) {
  if (!refund) return
  const { steps, ...request } = refund
  const time = (step: number) => fromNow((-ago / 2) * (1 - step / steps.length))
  const pieces = world.orders.get(id).lines.map(({ id: lineId, quantity }) => ({ lineId, quantity }))
  const asked = askRefund(world, id, { ...request, pieces }, time(0))
  for (const [index, state] of steps.entries()) if (index > 0) moveRefund(world, asked.id, state, time(index))
}

/** The sample user's orders. */
export const addSampleOrders = (world: World, userId: number) =>
  placeSamples(world, userId, world.addresses.of(userId)[0]!, samples)

/** Somebody's orders. They stay as they are, but an unpaid one can be paid and then moves on. */
export function placeSamples(world: World, userId: number, to: Receiver, orders: SampleOrder[]) {
  const user = world.accounts.byId(userId)!
  const store = world.stores.platformDefault()
  // Whatever is planned here goes onto an agenda that nobody reads.
  const still = { ...world, agenda: new Agenda() }
  for (const sample of orders) {
    const { goods, mode = mail, ago } = sample
    const lines = goods.map(([productId, quantity, sku = 0]) => {
      const skuId = world.products.get(productId).skus[sku]!.id
      return world.carts.add({
        userId,
        productId,
        skuId,
        quantity,
        merchantId: store.id,
        purchaseType: PurchaseType.cart,
        isDirect: true,
      })
    })
    const choices = {
      mode,
      orderType: sample.orderType ?? OrderType.ordinary,
      isAppraisal: sample.isAppraisal ?? 0,
      couponIds: sample.withCoupon ? [world.coupons.of(userId)[0]!.id] : [],
      wallet: sample.wallet ?? 0,
      offline: 0,
      merchantId: store.id,
      name: to.name,
      phone: to.phone,
      address: mode === pickup ? store.address! : to.address + to.house,
      note: sample.note ?? '',
    }
    const id = placeOrder({ world: still, user }, lines, choices, fromNow(-ago))
    awaitPayment(world, id)
    advance(still, id, sample)
    askBack(still, id, sample)
  }
}
