import type { Id } from './account'

/** What has brought or taken points: one code for the event, and two for what it takes back. */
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

/** A change of somebody's points. */
export interface PointsLedgerEntry {
  /** See PointsSource. */
  source: number
  /** What it was: of a sign-in the first of them, of all else the second. */
  note?: string
  noteRemarks?: string
  createDate: string
  /** Below 0 when points were spent. */
  integralChange: number
  /** The points after it. */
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

/** For what points are given, and how many. */
export interface PointsRule {
  id?: Id
  /** See PointsRuleType. */
  type: number
  /** 2: in force. */
  state: number
  /** 1: after the first time always the same; otherwise it grows with each time in a row. */
  giveMode?: number
  firstGiveIntegral?: number
  fixedGiveIntegral?: number
  superpositionIntegral?: number
  /** How many times it grows. */
  maxFrequency?: number
  /** Points for each yuan. */
  proportionGiftsOrders?: number
}

export interface PointsTotal {
  userIntegral: number
}
