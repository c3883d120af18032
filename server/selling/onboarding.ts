import type { SettleInfo, SplitApplication, Supplier } from '../../src/types/onboarding'

/** How far somebody has come on the way to being paid as a seller. */
export interface Onboarding {
  seller: Supplier
  settled?: SettleInfo
  split?: SplitApplication
}
