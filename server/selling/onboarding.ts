import type { SettleInfo, SplitApplication, Supplier } from '../../src/types/onboarding'

/** A seller's progress towards receiving payments. */
export interface Onboarding {
  seller: Supplier
  settled?: SettleInfo
  split?: SplitApplication
}
