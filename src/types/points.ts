import type { Id } from './account'

/** Reason for a change of points. `goodsReturned` and `orderReturned` take points back. */
export const PointsSource = {
  signIn: 1,
  order: 2,
  goods: 4,
  member: 7,
  distributor: 8,
  goodsReturned: 20,
  orderReturned: 21,
} as const
export type PointsSource = (typeof PointsSource)[keyof typeof PointsSource]

export interface PointsLedgerEntry {
  /** One of `PointsSource`. */
  source: number
  /** Description: `note` for sign-ins, `noteRemarks` for all other sources. */
  note?: string
  noteRemarks?: string
  createDate: string
  /** Negative when points are spent or taken back. */
  integralChange: number
  integralAfter: number
}

export const PointsRuleType = {
  signIn: 1,
  order: 2,
  cash: 3,
  goods: 4,
  member: 7,
  distributor: 8,
  other: 99,
} as const

export interface PointsRule {
  id?: Id
  /** One of `PointsRuleType`. */
  type: number
  /** 2: active. */
  state: number
  /**
   * 1: a fixed amount after the first time. Otherwise the amount grows by `superpositionIntegral` with each consecutive
   * time.
   */
  giveMode?: number
  firstGiveIntegral?: number
  fixedGiveIntegral?: number
  superpositionIntegral?: number
  /** Maximum number of increases. */
  maxFrequency?: number
  /** Points per yuan. */
  proportionGiftsOrders?: number
}

export interface PointsTotal {
  userIntegral: number
}
