import type { Id } from './account'

/** Reason for a change of points. */
export const PointsSource = {
  signIn: 1,
  order: 2,
  goods: 4,
  member: 7,
  distributor: 8,
  /** Takes back the points for `goods`. */
  goodsReturned: 20,
  /** Takes back the points for `order`. */
  orderReturned: 21,
} as const
export type PointsSource = (typeof PointsSource)[keyof typeof PointsSource]

export interface PointsLedgerEntry {
  /** One of `PointsSource`. */
  source: number
  /** Description of the entry, if `source` is `signIn`. */
  note?: string
  /** Description of the entry, if `source` is not `signIn`. */
  noteRemarks?: string
  createDate: string
  /** Negative when points are spent or taken back. */
  integralChange: number
  /** Balance after the entry. */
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
   * 1: after the first time, the user gets `fixedGiveIntegral` points each time. Otherwise, the number of points grows
   * up to `maxFrequency` times.
   */
  giveMode?: number
  /** Points for the first time. */
  firstGiveIntegral?: number
  fixedGiveIntegral?: number
  /** Points by which the number of points grows each time. */
  superpositionIntegral?: number
  maxFrequency?: number
  /** Points per yuan. */
  proportionGiftsOrders?: number
}

export interface PointsTotal {
  userIntegral: number
}
