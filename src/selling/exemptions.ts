// The stand-in server uses this file too, so its imports must be relative.
import type { FeeBreakdown } from '../types/earnings'

/** Fees of sellers that coupons can waive. */
export const waivableFees = ['serviceCharge', 'defectsAndVersionsMoney', 'authenticityMoney'] as const
export type WaivableFee = (typeof waivableFees)[number] & keyof FeeBreakdown

const feeByRule: Record<string, WaivableFee> = {
  seller_service_charge: 'serviceCharge',
  identify_authenticity: 'authenticityMoney',
}
/** Returns the fee that an item of a coupon's `ruleList` waives. Any other value means the defects fee. */
export const waivedFee = ({ value }: { value: string }): WaivableFee => feeByRule[value] ?? 'defectsAndVersionsMoney'
