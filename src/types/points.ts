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

/** Change of the user's points. */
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

/** For what the user gets points. */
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
  /** 1: after the first time, the user always gets `fixedGiveIntegral` points. Otherwise, the points grow each time. */
  giveMode?: number
  /** Points for the first time. */
  firstGiveIntegral?: number
  fixedGiveIntegral?: number
  /** How many more points the user gets each time. */
  superpositionIntegral?: number
  /** How many times the number of points grows. */
  maxFrequency?: number
  /** Points per yuan of an order. */
  proportionGiftsOrders?: number
}

/** Points balance of the user. */
export interface PointsTotal {
  userIntegral: number
}
