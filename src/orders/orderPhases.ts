/**
 * Names of the order states, and the phase to which each belongs. A new state only needs a row here to be covered by
 * all phase checks. Imports are relative because the stand-in server uses this file too.
 */
import { OrderState } from '../types/order'
import { RefundState } from '../types/refund'

/**
 * Paid orders go through `atSeller`, `shipped` and `arrived`. `prescription` and `afterSales` interrupt this sequence.
 */
type Phase = 'unpaid' | 'atSeller' | 'shipped' | 'arrived' | 'cancelled' | 'closed' | 'prescription' | 'afterSales'

/** If there is an after-sales request for the whole order, the order has the state of the request. */
export type OrderOrRefundState = OrderState | RefundState
const states: Record<OrderOrRefundState, [name: string, phase: Phase]> = {
  [OrderState.unpaid]: ['待付款', 'unpaid'],
  [OrderState.toConfirm]: ['待商家确认', 'atSeller'],
  [OrderState.toShip]: ['待发货', 'atSeller'],
  [OrderState.toPickUp]: ['待自提', 'atSeller'],
  [OrderState.shipped]: ['待收货', 'shipped'],
  [OrderState.received]: ['已收货', 'arrived'],
  [OrderState.completed]: ['已完成', 'arrived'],
  [OrderState.cancelled]: ['已取消', 'cancelled'],
  [OrderState.closed]: ['交易关闭', 'closed'],
  [OrderState.toPrescribe]: ['待开处方', 'prescription'],
  [OrderState.inConsultation]: ['问诊中', 'prescription'],
  [OrderState.prescriptionFailed]: ['开方失败', 'prescription'],
  [OrderState.prescriptionInReview]: ['处方审核中', 'prescription'],
  [OrderState.prescriptionInSecondReview]: ['处方复审中', 'prescription'],
  [OrderState.prescriptionRejected]: ['审方失败', 'prescription'],
  [RefundState.requested]: ['售后待审核', 'afterSales'],
  [RefundState.inReview]: ['售后审核中', 'afterSales'],
  [RefundState.refused]: ['售后审核未通过', 'afterSales'],
  [RefundState.approved]: ['待退回商品', 'afterSales'],
  [RefundState.goodsOnTheirWay]: ['商品退回中', 'afterSales'],
  [RefundState.goodsReceived]: ['卖家已收货，待退款', 'afterSales'],
  [RefundState.toPay]: ['待退款', 'afterSales'],
  [RefundState.paying]: ['退款中', 'afterSales'],
  [RefundState.failed]: ['退款失败', 'afterSales'],
  [RefundState.refunded]: ['已退款', 'afterSales'],
  [RefundState.cancelled]: ['售后已取消', 'afterSales'],
}

const codes = Object.keys(states).map(Number) as OrderOrRefundState[]
/** An unknown code belongs to the same phase as the next lower code in `states`. */
const phaseOf = (state: number): Phase | undefined => states[codes.filter((it) => it <= state).at(-1)!]?.[1]

export const stateName = (state: OrderOrRefundState) => states[state][0]

export const isPaid = (state: number) => !['unpaid', 'cancelled', undefined].includes(phaseOf(state))
/** With the seller, shipped or delivered. */
export const isInFulfilment = (state: number) => ['atSeller', 'shipped', 'arrived'].includes(phaseOf(state)!)
export const isConfirmedBySeller = (state: number) => isInFulfilment(state) && state !== OrderState.toConfirm
/** Delivered or picked up. */
export const hasArrived = (state: number) => phaseOf(state) === 'arrived'
/** Shipped, delivered or picked up. */
export const hasShipped = (state: number) => phaseOf(state) === 'shipped' || hasArrived(state)
/** Closed permanently by the server. */
export const isClosed = (state: number) => phaseOf(state) === 'closed'
/** The order can't be paid any more. */
export const isCancelledOrClosed = (state: number) => phaseOf(state) === 'cancelled' || isClosed(state)
/**
 * States in which the buyer of prescription medicine has to start a consultation, for the first time or after a failed
 * one.
 */
export const STATES_BEFORE_CONSULTATION: number[] = [
  OrderState.toPrescribe,
  OrderState.prescriptionFailed,
  OrderState.prescriptionRejected,
]
const isInPrescription = (state: number) => phaseOf(state) === 'prescription'
export const isInAfterSales = (state: number) => phaseOf(state) === 'afterSales'
/** There is an after-sales request for the whole order, pending or ended, but not cancelled. */
export const hasAfterSalesRequest = (state: number) => isInAfterSales(state) && state <= RefundState.refunded
const ENDED_WITHOUT_REFUND: number[] = [RefundState.refused, RefundState.failed, RefundState.cancelled]
/** The after-sales request ended without a refund, so its goods can be included in another request. */
export const hasEndedWithoutRefund = (state: number) => ENDED_WITHOUT_REFUND.includes(state)
export const hasProgressSteps = (state: number) =>
  state === OrderState.unpaid || isInFulfilment(state) || isInPrescription(state)
