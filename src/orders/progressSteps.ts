export interface ProgressStep {
  label: string
  isReached: boolean
  /** The order or after-sales request ended at this step without success. */
  isFailure?: boolean
}
