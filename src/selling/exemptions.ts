/** The fees that coupons can waive. The stand-in server reads this file too, so its imports are relative. */
import type { FeeBreakdown } from '../types/earnings'

export const waivableFees = ['serviceCharge', 'defectsAndVersionsMoney', 'authenticityMoney'] as const
export type WaivableFee = (typeof waivableFees)[number] & keyof FeeBreakdown

const byRule: Record<string, WaivableFee> = {
  seller_service_charge: 'serviceCharge',
  identify_authenticity: 'authenticityMoney',
}
/** Which fee the rule of a coupon waives. */
export const feeOf = ({ value }: { value: string }): WaivableFee => byRule[value] ?? 'defectsAndVersionsMoney'
