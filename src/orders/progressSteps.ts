export interface Step {
  label: string
  reached: boolean
  /** The process ended here without success. */
  isBad?: boolean
}
