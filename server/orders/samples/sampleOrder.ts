/** Creates sample orders in a given state, through the same steps as real orders. */
import { type OrderType, CartType } from '../../../src/types/cart'
import { RatingBindType, RatingScoreType, type RatingPartDraft } from '../../../src/types/catalogue'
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
import type { ParcelItem } from '../parcels'
import {
  acceptAppraisal,
  handOverAtStore,
  markReadyForPickup,
  receiveParcel,
  reportAppraisal,
  sendToAppraisal,
  shipParcel,
} from '../parcelSteps'
import { requestRefund, advanceRefund } from '../refundSteps'
import { saveReview } from '../reviews'
import { refundableItems } from '../remainingGoods'

const countProduct = (products: number[], id: number) => products.filter((it) => it === id).length

export interface SampleRefund {
  type: number
  state: RefundState
  method?: RefundMethod
  /** Product ids within one parcel, repeated for each item; absent for the whole order. */
  productIds?: number[]
  /** Refunded price difference in cents. */
  amount?: number
}

export interface SampleOrder {
  state: OrderState
  /** State of each parcel, if they differ. */
  parcelStates?: number[]
  /** Days since the order was placed. */
  daysAgo: number
  /** Product ids, repeated for each item. */
  productIds: number[]
  /** Index of the SKU; defaults to 0. */
  skuIndex?: number
  mode?: DeliveryMode
  orderType?: OrderType
  appraisalType?: number
  /**
   * `true`: the appraisal has no result yet. `'toSend'`: the seller still has to ship the goods to the appraisal
   * centre.
   */
  pendingAppraisal?: true | 'toSend'
  /** Amount paid from the wallet, in cents. */
  wallet?: number
  /** Amount paid from the offline balance, in cents. */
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

const { requested, refused, approved, goodsOnTheirWay, goodsReceived, toPay, paying, failed, refunded } = RefundState
const statePaths: Record<number, RefundState[]> = {
  [RefundType.money]: [requested, toPay, paying, refunded],
  [RefundType.goods]: [requested, approved, goodsOnTheirWay, goodsReceived, toPay, paying, refunded],
  [RefundType.difference]: [requested, toPay, paying, refunded],
}
const refusalReasons: Record<number, string> = {
  [refused]: '商品已签收超过七天，请联系客服说明情况',
  [failed]: '原支付账户已注销，请联系客服',
}
/** Returns all states up to the given one. Refused, failed and cancelled requests leave the regular path early. */
function statesUpTo({ type, state }: SampleRefund): RefundState[] {
  const path = statePaths[type]!
  if (path.includes(state)) return path.slice(0, path.indexOf(state) + 1)
  return [...path.slice(0, state === failed ? path.indexOf(toPay) + 1 : 1), state]
}

function addRefund(world: World, id: number, daysAgo: number, refund: SampleRefund) {
  const { type, method, productIds, amount } = refund
  const order = world.orders.get(id)
  const isIncluded = (it: ParcelItem) => !productIds || countProduct(productIds, lineOf(order, it).goods.id) > 0
  const items = refundableItems(order)
    .filter(isIncluded)
    .map((it) => ({ ...it, quantity: productIds ? countProduct(productIds, lineOf(order, it).goods.id) : it.quantity }))
  const steps = statesUpTo(refund)
  const timeOfStep = (step: number) => timeInDays((-daysAgo / 2) * (1 - step / steps.length))
  const comments = type === RefundType.goods && {
    remarks: '拆封后发现，已拍照',
    photos: ['record', 'crate'].map((kind) => `/pictures/goods/${kind}-${id}.svg`).join(','),
  }
  const reason = type === RefundType.difference ? undefined : 1
  const request = {
    type,
    method,
    money: amount,
    items,
    parcelId: productIds && items[0]!.parcelId,
    reason,
    ...comments,
  }
  const { id: refundId } = requestRefund(world, id, request, timeOfStep(0))
  for (const [index, state] of steps.entries()) {
    const courier =
      state === goodsOnTheirWay && method === RefundMethod.byCourier
        ? { express: '顺丰速运', expressNo: `SF${refundId}01` }
        : undefined
    const fields = { time: timeOfStep(index), refusalReason: refusalReasons[state], ...(courier && { courier }) }
    if (index > 0) advanceRefund(world, refundId, state, fields)
  }
}

const State = OrderState
/** Parcel state for each order state. In the other states, `blockingState` stops the order before it is shipped. */
const parcelStateFor: Record<number, number> = {
  [State.toShip]: ShipmentState.notShipped,
  [State.toPickUp]: ShipmentState.notShipped,
  [State.shipped]: ShipmentState.onItsWay,
  [State.received]: ShipmentState.signedFor,
  [State.completed]: ShipmentState.completed,
}
/** Starts a consultation in which the doctor's messages have already arrived. */
function consultDoctor(world: World, orderId: number) {
  const { userId } = world.orders.get(orderId)
  const consultation = startConsultation(world, { orderId, userId, allergy: '' })
  for (const message of doctorMessages) world.consultations.addMessage(consultation.id, 'doctor', message)
}

const TRACKING_INTERVAL_MINUTES = 7 * 60

function advanceOrder(world: World, id: number, sample: SampleOrder) {
  const { state, daysAgo, pendingAppraisal } = sample
  const timeAt = (share: number) => timeInDays(-daysAgo * share)
  if (state === State.unpaid) return
  if (state === State.cancelled) return cancelOrder(world, id)
  recordPayment(world, id, timeAt(0.999))
  if (state === State.inConsultation) return consultDoctor(world, id)
  if (!parcelStateFor[state]) return void world.orders.change(id, { blockingState: state })
  const { mode, parcels } = world.orders.get(id)
  if (mode === DeliveryMode.pickup) {
    if (state > State.toShip) markReadyForPickup(world, id)
    if (state > State.toPickUp) handOverAtStore(world, id, timeAt(0.6))
  }
  for (const [index, parcel] of parcels.entries()) {
    const targetState = sample.parcelStates?.[index] ?? parcelStateFor[state]
    if (parcel.appraisalState && pendingAppraisal !== 'toSend') {
      const isSent = world.orders.getParcel(parcel.id).parcel.appraisalShipment !== undefined
      if (!isSent)
        sendToAppraisal(world, parcel.id, { express: '顺丰速运', expressNo: `SF${parcel.id}01` }, timeAt(0.9))
      if (!pendingAppraisal) reportAppraisal(world, parcel.id)
    }
    if (parcel.appraisalState && targetState > ShipmentState.notShipped) acceptAppraisal(world, parcel.id)
    if (mode !== DeliveryMode.pickup && targetState > ShipmentState.notShipped)
      shipParcel(world, parcel.id, { time: timeAt(0.8), trackingIntervalMinutes: TRACKING_INTERVAL_MINUTES })
    if (targetState === ShipmentState.signedFor) world.orders.changeParcel(parcel.id, { state: targetState })
    if (targetState === ShipmentState.completed) receiveParcel(world, parcel.id, timeAt(0.55))
  }
}

const reviewTexts = ['音质比想象中好，封套边角没有压痕。', '包装很用心。', '']
/** Positive review of up to three products and of the seller. */
const reviewParts: RatingPartDraft[] = [
  ...reviewTexts.map((evaluateText) => ({
    bindId: 0,
    bindType: RatingBindType.goods,
    score: 5,
    scoreType: RatingScoreType.goods,
    evaluateText,
    buyShow: '',
  })),
  {
    bindId: 0,
    bindType: RatingBindType.seller,
    score: 5,
    scoreType: RatingScoreType.seller,
    evaluateText: '当天就发了，还附了一张手写的试听顺序。',
    buyShow: '',
  },
]

/**
 * Adds an order that keeps its state. If it is unpaid, the user can pay it, and it is then processed like a real one.
 */
export function addSampleOrder(world: World, user: Account, receiver: Receiver, sample: SampleOrder) {
  const { productIds, mode = DeliveryMode.mail, daysAgo, refund, isEvaluated, invoice } = sample
  const store = world.stores.byId(sample.merchantId ?? 0) ?? world.stores.platformDefault()
  // Automatic steps go to a scheduler that never runs, so that the order keeps its state.
  const frozenWorld = { ...world, scheduler: new Scheduler() }
  const lines = [...new Set(productIds)].map((productId) =>
    world.carts.add({
      userId: user.id,
      productId,
      skuId: world.products.get(productId).skus[sample.skuIndex ?? 0]!.id,
      quantity: countProduct(productIds, productId),
      merchantId: store.id,
      purchaseType: CartType.shop,
      isDirect: true,
    }),
  )
  const choices = {
    ...receiver,
    address: mode === DeliveryMode.pickup ? store.address! : receiver.address,
    mode,
    orderType: sample.orderType ?? 1,
    appraisalType: sample.appraisalType ?? 0,
    couponIds: sample.withCoupon ? [world.coupons.unusedOf(user.id)[0]!.id] : [],
    wallet: sample.wallet ?? 0,
    offline: sample.offline ?? 0,
    merchantId: store.id,
    shopId: sample.shopId,
    note: sample.note ?? '',
  }
  const id = placeOrder({ world: frozenWorld, user }, lines, choices, timeInDays(-daysAgo))
  awaitPayment(world, id)
  advanceOrder(frozenWorld, id, sample)
  if (refund) addRefund(frozenWorld, id, daysAgo, refund)
  if (invoice) world.orders.change(id, { invoice })
  if (isEvaluated)
    saveReview(world, world.orders.get(id), { authorId: user.id, parts: reviewParts, date: timeInDays(0.8 - daysAgo) })
}
