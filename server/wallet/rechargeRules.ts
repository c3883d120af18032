import type { RechargeRule } from '../../src/types/wallet'

/** Recharge amounts offered in the wallet, with their bonuses. In yuan. */
export const rechargeRules: RechargeRule[] = [
  { id: 1, rechargeAmount: 50, donationAmount: 0 },
  { id: 2, rechargeAmount: 100, donationAmount: 0 },
  { id: 3, rechargeAmount: 200, donationAmount: 10 },
  { id: 4, rechargeAmount: 500, donationAmount: 40 },
  { id: 5, rechargeAmount: 1000, donationAmount: 100 },
]
