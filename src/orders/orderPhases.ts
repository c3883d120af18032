/**
 * What the states of orders are called, and in which phase each lies. A new state gets its row here; whoever asks for a phase
 * then knows it. The stand-in server reads this file too, so its imports are relative.
 */
import { OrderState } from '../types/order'
import { RefundState } from '../types/refund'

/** Paid orders are at the seller and then leave; a few are between, in a prescription or in after-sales. */
type Phase = 'unpaid' | 'atSeller' | 'sent' | 'arrived' | 'cancelled' | 'closed' | 'prescription' | 'afterSales'

/** An order bears the state of the request for after-sales that is about all of it. */
export type AnyState = OrderState | RefundState
const states: Record<AnyState, [name: string, phase: Phase]> = {
  [OrderState.unpaid]: ['待付款', 'unpaid'],
  [OrderState.toConfirm]: ['待商家确认', 'atSeller'],
  [OrderState.toShip]: ['待发货', 'atSeller'],
  [OrderState.toPickUp]: ['待自提', 'atSeller'],
  [OrderState.shipped]: ['待收货', 'sent'],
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
  [RefundState.asked]: ['售后待审核', 'afterSales'],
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

const codes = Object.keys(states).map(Number) as AnyState[]
/** A server may have further codes: each lies where the one before it does. */
const phaseOf = (state: number): Phase | undefined => states[codes.filter((it) => it <= state).at(-1)!]?.[1]

export const stateName = (state: AnyState) => states[state][0]

export const isPaid = (state: number) => !['unpaid', 'cancelled', undefined].includes(phaseOf(state))
/** It goes straight from the seller to the buyer, or has arrived. */
export const isOnCourse = (state: number) => ['atSeller', 'sent', 'arrived'].includes(phaseOf(state)!)
/** The seller knows what to do with it. */
export const isConfirmed = (state: number) => isOnCourse(state) && state !== OrderState.toConfirm
/** The buyer has it, by post or by hand. */
export const hasArrived = (state: number) => phaseOf(state) === 'arrived'
/** It was sent, or picked up. */
export const hasLeft = (state: number) => phaseOf(state) === 'sent' || hasArrived(state)
/** By the server, for good. */
export const isClosed = (state: number) => phaseOf(state) === 'closed'
/** Nobody can pay it any more. */
export const isCalledOff = (state: number) => phaseOf(state) === 'cancelled' || isClosed(state)
/** Who has bought prescription medicine goes to the doctor with it, and again if nothing has come of that. */
export const TO_PRESCRIBE: number[] = [
  OrderState.toPrescribe,
  OrderState.prescriptionFailed,
  OrderState.prescriptionRejected,
]
const isInPrescription = (state: number) => phaseOf(state) === 'prescription'
export const isInAfterSales = (state: number) => phaseOf(state) === 'afterSales'
/** From asking to the refund; a request that was given up leaves room for another. */
export const isInRefund = (state: number) => isInAfterSales(state) && state <= RefundState.refunded
const ENDED_IN_VAIN: number[] = [RefundState.refused, RefundState.failed, RefundState.cancelled]
/** A request that has ended so brings nothing: its goods can be asked back again. */
export const hasEndedInVain = (state: number) => ENDED_IN_VAIN.includes(state)
/** Its way can be shown in steps. */
export const hasSteps = (state: number) => state === OrderState.unpaid || isOnCourse(state) || isInPrescription(state)
