/** A step on the way of an order or of an after-sales request. */
export interface Step {
  label: string
  reached: boolean
  /** Here the way has ended without success. */
  isBad?: boolean
}
