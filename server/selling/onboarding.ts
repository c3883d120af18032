import type { SettleInfo, SplitApplication, Supplier } from '../../src/types/onboarding'

/** A seller's progress towards receiving payments. */
export interface Onboarding {
  seller: Supplier
  /** Application to the payment partner. */
  settlement?: SettleInfo
  /** Application for splitting payments between the platform and the seller. */
  paymentSplit?: SplitApplication
}
