import { hasEndedWithoutRefund } from '../../src/orders/orderPhases'
import { type RefundMethod, RefundState, RefundType } from '../../src/types/refund'
import { total } from '../shop/products'
import type { ParcelItem } from './parcels'

/** A buyer's after-sales request, which may also have been refused or cancelled. */
export interface Refund {
  id: number
  /** One of `RefundType`. */
  type: number
  /** How the goods are returned; absent until the buyer has chosen. */
  method?: RefundMethod
  /** Absent if the request covers the whole order. */
  parcelId?: number
  items: (ParcelItem & { parcelId: number })[]
  /** Total refund in cents, including `fees`. */
  money: number
  /** Part of `money` that is for shipping and fees. */
  fees: number
  /** Code from `refundOptions`. */
  reason?: number
  remarks?: string
  /** URLs joined by ",". */
  photos?: string
  /** The buyer refused an appraisal result. The platform handles the request, not the seller. */
  isHandledByPlatform?: boolean
  /** Courier and tracking number of the returned goods. */
  courier?: { express: string; expressNo: string }
  /** Why the seller refused the request, or why the payment failed. */
  refusalReason?: string
  /** State history; the last entry is the current state. */
  steps: { state: RefundState; time: Date }[]
}

export const refundState = ({ steps }: Refund) => steps.at(-1)!.state
/** Returns when the after-sales request first reached one of these states; undefined if it hasn't. */
export const timeOfState = ({ steps }: Refund, ...states: number[]) =>
  steps.find(({ state }) => states.includes(state))?.time

export const isRefunded = (refund: Refund) => refundState(refund) === RefundState.refunded
export const hasEnded = (refund: Refund) => isRefunded(refund) || hasEndedWithoutRefund(refundState(refund))

/** Adds up the refunded items of each order line, which can come from several parcels. */
export const itemsByLine = ({ items }: Refund): ParcelItem[] =>
  [...new Set(items.map(({ lineId }) => lineId))].map((lineId) => ({
    lineId,
    quantity: total(items.filter((it) => it.lineId === lineId).map(({ quantity }) => quantity)),
  }))

/** After-sales requests that have led to a refund or still can. */
export const openOrPaidRefunds = (refunds: Refund[]) => refunds.filter((it) => !hasEndedWithoutRefund(refundState(it)))
/** `openOrPaidRefunds` for goods. Refunds of a price difference are left out, because the buyer keeps the goods. */
export const goodsRefunds = (refunds: Refund[]) =>
  openOrPaidRefunds(refunds).filter(({ type }) => type !== RefundType.difference)
/** Whether an open after-sales request blocks this parcel or, if `parcelId` is omitted, any parcel of the order. */
export const isBlockedByRefund = (refunds: Refund[], parcelId?: number) =>
  goodsRefunds(refunds).some(
    (it) => !hasEnded(it) && (parcelId === undefined || it.parcelId === undefined || it.parcelId === parcelId),
  )
