import { hasEndedInVain } from '../../src/orders/orderPhases'
import { type RefundMethod, RefundState, RefundType } from '../../src/types/refund'
import { total } from '../shop/products'
import type { Pieces } from './parcels'

/** What a buyer wants back, or has given up wanting. Whoever sent the parcel decides on it. */
export interface Refund {
  id: number
  /** See RefundType. */
  type: number
  /** How goods come back, once the buyer has chosen. */
  method?: RefundMethod
  /** Without a parcel it is about the whole order, whose state then follows it. */
  parcelId?: number
  /** From which parcel each piece comes. */
  pieces: (Pieces & { parcelId: number })[]
  /** All that the buyer gets, in cents, and how much of it is freight and fees. */
  money: number
  fees: number
  /** What the buyer has said and shown; the reason is a code. */
  reason?: number
  remarks?: string
  proofs?: string
  /** The platform's own after an appraisal that the buyer refused: no seller decides on it. */
  isPlatforms?: boolean
  /** Who brings the goods back. */
  courier?: { express: string; expressNo: string }
  /** Why the seller refuses, or why the money couldn't be paid. */
  whyNot?: string
  /** The states through which it has gone; the last one is its own. */
  steps: { state: RefundState; time: Date }[]
}

export const refundState = ({ steps }: Refund) => steps.at(-1)!.state
/** When it came to the first of these states. */
export const reachedAt = ({ steps }: Refund, ...states: number[]) =>
  steps.find(({ state }) => states.includes(state))?.time

export const isPaidBack = (refund: Refund) => refundState(refund) === RefundState.refunded
export const hasEnded = (refund: Refund) => isPaidBack(refund) || hasEndedInVain(refundState(refund))

/** What it is about, by lines: the pieces of one may come from several parcels. */
export const linesOf = ({ pieces }: Refund): Pieces[] =>
  [...new Set(pieces.map(({ lineId }) => lineId))].map((lineId) => ({
    lineId,
    quantity: total(pieces.filter((it) => it.lineId === lineId).map(({ quantity }) => quantity)),
  }))

/** Those that may still bring money, or have. */
export const standing = (refunds: Refund[]) => refunds.filter((it) => !hasEndedInVain(refundState(it)))
/** Those by which goods leave an order; a difference in price leaves them where they are. */
export const claims = (refunds: Refund[]) => standing(refunds).filter(({ type }) => type !== RefundType.difference)
/** What keeps goods from moving on, all or those of a parcel: nobody knows yet whose they will be. */
export const isHeldBack = (refunds: Refund[], parcel?: number) =>
  claims(refunds).some(
    (it) => !hasEnded(it) && (parcel === undefined || it.parcelId === undefined || it.parcelId === parcel),
  )
