import type { Id } from './account'

/** How goods come back: by courier, to the store, or refused at delivery. */
export type RefundMethod = 1 | 2 | 3
/** Whether the goods had been received. */
export type RefundGoodState = 1 | 2

export interface RefundChoice<Code = Id> {
  label: string
  value: Code
}

/** What an after-sales request may choose from. */
export interface RefundChoices {
  /** Reasons for sending goods back. */
  reason: RefundChoice[]
  /** Reasons for money back alone. */
  refund: RefundChoice[]
  /** Couriers. */
  express: RefundChoice[]
}
