import type { Id } from './account'

/** Reason for a change of points. */
export const PointsSource = {
  /** Daily check-in in the app. */
  checkIn: 1,
  /** Points earned with an order. */
  order: 2,
  /** Points spent in the points shop. */
  goods: 4,
  /** The user has referred a member. */
  member: 7,
  /** The user has referred a distributor. */
  distributor: 8,
  /** Returns the points spent for `goods`. */
  goodsReturned: 20,
  /** Takes back the points earned for `order`. */
  orderReturned: 21,
} as const
export type PointsSource = (typeof PointsSource)[keyof typeof PointsSource]

export interface PointsLedgerEntry {
  /** One of `PointsSource`. */
  source: number
  /** Description of the entry, if `source` is `checkIn`. */
  note?: string
  /** Description of the entry, if `source` is not `checkIn`. */
  noteRemarks?: string
  createDate: string
  /** Negative when points are spent or taken back. */
  integralChange: number
  /** Balance after the entry. */
  integralAfter: number
}

/** Ways to get points or, with `goods`, to spend them. `member` and `distributor`: the user refers one. */
export const PointsRuleType = {
  checkIn: 1,
  order: 2,
  /** The user buys points. */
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
  /** Points per yuan, for `order` and `cash`. */
  proportionGiftsOrders?: number
}

export interface PointsTotal {
  userIntegral: number
}
