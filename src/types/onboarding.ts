/** What sellers hand in before they can be paid. */
import type { Code, Id } from './account'

/** How far the review of anything that a seller has handed in has come. */
export const SettleStatus = { waiting: 0, passed: 1, refused: 2 } as const

/** The signed-in user as a seller; `state` is a SettleStatus. */
export interface SellerRecord {
  id: Id
  state: Code
}
/** What the payment partner needs to know of a seller. */
export interface SettleInfo {
  id: Id
  /** See SettleStatus. */
  settleStatus: Code
  /** 1: the account to which the seller is paid has been opened. */
  accountStatus?: Code
}
/** The application for split payments; `state` is a SettleStatus. */
export interface SplitApplication {
  id: Id
  state: Code
}
