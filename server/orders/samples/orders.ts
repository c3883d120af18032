import { OrderType, PurchaseType } from '../../../src/types/cart'
import { OrderState } from '../../../src/types/order'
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
  shipOrder,
} from '../orderSteps'

const { pickup, mail, sameCity } = DeliveryMode
const S = OrderState

interface SampleOrder {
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
  /** The kind of an after-sales request. */
  refund?: 1 | 2
}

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
  { state: S.refunded, ago: 33, goods: [[51, 1, 2]], refund: 2 },
  { state: S.refundCancelled, ago: 30, goods: [[52, 1]], refund: 1 },
  { state: S.refundRefused, ago: 27, goods: [[58, 2]], refund: 1 },
  { state: 9, ago: 25, goods: [[58, 1]] },
  { state: S.refundToPay, ago: 20, goods: [[56, 1]], refund: 2 },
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
  { state: S.refundAsked, ago: 2, goods: [[10, 1]], refund: 1 },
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

/** Takes an order as far as its sample says. */
function advance(world: World, id: number, { state, ago, isAppraisal, isEvaluated }: SampleOrder) {
  const time = (share: number) => fromNow(-ago * share)
  if (state === S.unpaid) return
  if (state === S.cancelled) return cancelOrder(world, id)
  orderPaid(world, id, time(0.999))
  if (isAppraisal) return reportAppraisal(world, id)
  const isPickup = world.orders.get(id).mode === pickup
  if (isPickup) makeReady(world, id)
  if (isPickup && state >= S.received) handOver(world, id, time(0.6))
  const hasLeft = [S.shipped, S.completed, S.refunded, S.refundToPay].some((it) => it === state)
  if (!isPickup && hasLeft) shipOrder(world, id, time(0.8), TRACK_PACE)
  if (state === S.completed) receive(world, id)
  world.orders.change(id, { state, isEvaluated })
}

/** The sample user's orders. They stay as they are, but the unpaid one can be paid and then moves on. */
export function addSampleOrders(world: World, userId: number) {
  const user = world.accounts.byId(userId)!
  const [address] = world.addresses.of(userId)
  const store = world.stores.platformDefault()
  // Whatever is planned here goes onto an agenda that nobody reads.
  const still = { ...world, agenda: new Agenda() }
  for (const sample of samples) {
    const { goods, mode = mail, ago, refund } = sample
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
      name: address!.name,
      phone: address!.phone,
      address: mode === pickup ? store.address! : address!.address + address!.house,
      note: sample.note ?? '',
    }
    const id = placeOrder({ world: still, user }, lines, choices, fromNow(-ago))
    awaitPayment(world, id)
    advance(still, id, sample)
    if (refund)
      world.refunds.add({
        userId,
        orderId: id,
        refundType: refund,
        refundState: sample.state,
        createDate: fromNow(-ago * 0.5),
      })
  }
}
