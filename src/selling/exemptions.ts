/** Fees that coupons can waive. Imports are relative because the stand-in server uses this file too. */
import type { FeeBreakdown } from '../types/earnings'

export const waivableFees = ['serviceCharge', 'defectsAndVersionsMoney', 'authenticityMoney'] as const
export type WaivableFee = (typeof waivableFees)[number] & keyof FeeBreakdown

const feeByRule: Record<string, WaivableFee> = {
  seller_service_charge: 'serviceCharge',
  identify_authenticity: 'authenticityMoney',
}
/** Returns the fee that a coupon rule waives. */
export const waivedFee = ({ value }: { value: string }): WaivableFee => feeByRule[value] ?? 'defectsAndVersionsMoney'
