/** Creates sample orders in a given state. They reach it through the same steps as real orders. */
import { type OrderType, PurchaseType } from '../../../src/types/cart'
import type { ScorePart } from '../../../src/types/catalogue'
import { OrderState, ShipmentState } from '../../../src/types/order'
import { RefundMethod, RefundState, RefundType } from '../../../src/types/refund'
import { DeliveryMode } from '../../../src/types/shop'
import { startConsultation } from '../../pharmacy/consultationSteps'
import { doctorMessages } from '../../pharmacy/doctor'
import { Scheduler } from '../../scheduler'
import { timeInDays } from '../../time'
import type { Account } from '../../users/accounts'
import type { World } from '../../world'
import { placeOrder } from '../ordering'
import { lineOf, type ShopOrder } from '../orders'
import { awaitPayment, cancelOrder, recordPayment } from '../orderSteps'
import type { Pieces } from '../parcels'
import {
  acceptAppraisal,
  handOver,
  makeReady,
  receiveParcel,
  reportAppraisal,
  sendToAppraisal,
  shipParcel,
} from '../parcelSteps'
import { requestRefund, advanceRefund } from '../refundSteps'
import { saveReview } from '../reviews'
import { refundablePieces } from '../remainingGoods'

const countOf = (products: number[], id: number) => products.filter((it) => it === id).length

export interface SampleRefund {
  type: number
  state: RefundState
  method?: RefundMethod
  /** Product ids within one parcel, repeated for each piece; absent for the whole order. */
  of?: number[]
  /** Price difference in cents. */
  money?: number
}

export interface SampleOrder {
  state: OrderState
  /** State of each parcel, if they differ. */
  parcels?: number[]
  /** Days since the order was placed. */
  ago: number
  /** Product ids, repeated for each piece. */
  goods: number[]
  /** Index of the SKU; defaults to 0. */
  sku?: number
  mode?: DeliveryMode
  orderType?: OrderType
  isAppraisal?: number
  /**
   * `true`: the appraisal has no result yet. `'toSend'`: the seller still has to ship the goods to the appraisal
   * centre.
   */
  isInAppraisal?: true | 'toSend'
  /** Cents paid from the wallet and from the offline balance. */
  wallet?: number
  offline?: number
  /** Uses the first coupon in the user's list. */
  withCoupon?: true
  isEvaluated?: true
  invoice?: ShopOrder['invoice']
  note?: string
  refund?: SampleRefund
  merchantId?: number
  /** The small shop where the order was placed. */
  shopId?: number
}

export interface Receiver {
  name: string
  phone: string
  address: string
}

const { asked, refused, approved, goodsOnTheirWay, goodsReceived, toPay, paying, failed, refunded } = RefundState
const roads: Record<number, RefundState[]> = {
  [RefundType.money]: [asked, toPay, paying, refunded],
  [RefundType.goods]: [asked, approved, goodsOnTheirWay, goodsReceived, toPay, paying, refunded],
  [RefundType.difference]: [asked, toPay, paying, refunded],
}
const refusalReason: Record<number, string> = {
  [refused]: '商品已签收超过七天，请联系客服说明情况',
  [failed]: '原支付账户已注销，请联系客服',
}
/** Returns all states up to the given one. Refused, failed and cancelled requests leave the regular path early. */
function stepsTo({ type, state }: SampleRefund): RefundState[] {
  const road = roads[type]!
  if (road.includes(state)) return road.slice(0, road.indexOf(state) + 1)
  return [...road.slice(0, state === failed ? road.indexOf(toPay) + 1 : 1), state]
}

function askBack(world: World, id: number, ago: number, refund: SampleRefund) {
  const { type, method, of, money } = refund
  const order = world.orders.get(id)
  const isNamed = (it: Pieces) => !of || countOf(of, lineOf(order, it).goods.id) > 0
  const pieces = refundablePieces(order)
    .filter(isNamed)
    .map((it) => ({ ...it, quantity: of ? countOf(of, lineOf(order, it).goods.id) : it.quantity }))
  const steps = stepsTo(refund)
  const time = (step: number) => timeInDays((-ago / 2) * (1 - step / steps.length))
  const told = type === RefundType.goods && {
    remarks: '拆封后发现，已拍照',
    photos: ['record', 'crate'].map((kind) => `/pictures/goods/${kind}-${id}.svg`).join(','),
  }
  const reason = type === RefundType.difference ? undefined : 1
  const request = { type, method, money, pieces, parcelId: of && pieces[0]!.parcelId, reason, ...told }
  const { id: refundId } = requestRefund(world, id, request, time(0))
  for (const [index, state] of steps.entries()) {
    const courier =
      state === goodsOnTheirWay && method === RefundMethod.byCourier
        ? { express: '顺丰速运', expressNo: `SF${refundId}01` }
        : undefined
    const fields = { time: time(index), refusalReason: refusalReason[state], ...(courier && { courier }) }
    if (index > 0) advanceRefund(world, refundId, state, fields)
  }
}

const S = OrderState
/** Parcel state for each order state. Orders in other states are halted. */
const reached: Record<number, number> = {
  [S.toShip]: ShipmentState.notShipped,
  [S.toPickUp]: ShipmentState.notShipped,
  [S.shipped]: ShipmentState.onItsWay,
  [S.received]: ShipmentState.signedFor,
  [S.completed]: ShipmentState.completed,
}
/** Starts a consultation in which the doctor's messages have already arrived. */
function consultDoctor(world: World, orderId: number) {
  const { userId } = world.orders.get(orderId)
  const consultation = startConsultation(world, { orderId, userId, allergy: '' })
  for (const message of doctorMessages) world.consultations.addMessage(consultation.id, true, message)
}

const TRACKING_INTERVAL_MINUTES = 7 * 60

function advance(world: World, id: number, sample: SampleOrder) {
  const { state, ago, isInAppraisal } = sample
  const time = (share: number) => timeInDays(-ago * share)
  if (state === S.unpaid) return
  if (state === S.cancelled) return cancelOrder(world, id)
  recordPayment(world, id, time(0.999))
  if (state === S.inConsultation) return consultDoctor(world, id)
  if (!reached[state]) return void world.orders.change(id, { blockingState: state })
  const { mode, parcels } = world.orders.get(id)
  if (mode === DeliveryMode.pickup) {
    if (state > S.toShip) makeReady(world, id)
    if (state > S.toPickUp) handOver(world, id, time(0.6))
  }
  for (const [index, parcel] of parcels.entries()) {
    const goal = sample.parcels?.[index] ?? reached[state]
    if (parcel.appraisalState && isInAppraisal !== 'toSend') {
      const isSent = world.orders.getParcel(parcel.id).parcel.appraisalShipment
      if (!isSent) sendToAppraisal(world, parcel.id, { express: '顺丰速运', expressNo: `SF${parcel.id}01` }, time(0.9))
      if (!isInAppraisal) reportAppraisal(world, parcel.id)
    }
    if (parcel.appraisalState && goal > ShipmentState.notShipped) acceptAppraisal(world, parcel.id)
    if (mode !== DeliveryMode.pickup && goal > ShipmentState.notShipped)
      shipParcel(world, parcel.id, { time: time(0.8), trackingIntervalMinutes: TRACKING_INTERVAL_MINUTES })
    if (goal === ShipmentState.signedFor) world.orders.changeParcel(parcel.id, { state: goal })
    if (goal === ShipmentState.completed) receiveParcel(world, parcel.id, time(0.55))
  }
}

const words = ['音质比想象中好，封套边角没有压痕。', '包装很用心。', '']
/** Positive review of up to three products and of the seller. */
const praise: ScorePart[] = [
  ...words.map(
    (evaluateText) => ({ bindId: 0, bindType: 1, score: 5, scoreType: 1, evaluateText, buyShow: '' }) as const,
  ),
  {
    bindId: 0,
    bindType: 5,
    score: 5,
    scoreType: 3,
    evaluateText: '当天就发了，还附了一张手写的试听顺序。',
    buyShow: '',
  },
]

/** Adds an order that keeps its state. If it is unpaid, the user can pay it, and it then continues normally. */
export function addSampleOrder(world: World, user: Account, receiver: Receiver, sample: SampleOrder) {
  const { goods, mode = DeliveryMode.mail, ago, refund, isEvaluated, invoice } = sample
  const store = world.stores.byId(sample.merchantId ?? 0) ?? world.stores.platformDefault()
  // Automatic steps go to an agenda that never runs, so that the order keeps its state.
  const still = { ...world, scheduler: new Scheduler() }
  const lines = [...new Set(goods)].map((productId) =>
    world.carts.add({
      userId: user.id,
      productId,
      skuId: world.products.get(productId).skus[sample.sku ?? 0]!.id,
      quantity: countOf(goods, productId),
      merchantId: store.id,
      purchaseType: PurchaseType.cart,
      isDirect: true,
    }),
  )
  const choices = {
    ...receiver,
    address: mode === DeliveryMode.pickup ? store.address! : receiver.address,
    mode,
    orderType: sample.orderType ?? 1,
    isAppraisal: sample.isAppraisal ?? 0,
    couponIds: sample.withCoupon ? [world.coupons.unusedOf(user.id)[0]!.id] : [],
    wallet: sample.wallet ?? 0,
    offline: sample.offline ?? 0,
    merchantId: store.id,
    shopId: sample.shopId,
    note: sample.note ?? '',
  }
  const id = placeOrder({ world: still, user }, lines, choices, timeInDays(-ago))
  awaitPayment(world, id)
  advance(still, id, sample)
  if (refund) askBack(still, id, ago, refund)
  if (invoice) world.orders.change(id, { invoice })
  if (isEvaluated)
    saveReview(world, world.orders.get(id), { authorId: user.id, parts: praise, date: timeInDays(0.8 - ago) })
}
