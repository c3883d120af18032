/** Rules for combining coupons that waive a seller's fees on one order. */
import { waivedFee, type WaivableFee } from '@/selling/exemptions'
import type { EarningsRecord, ExemptCoupon } from '@/types/earnings'
import { toCents } from '@/utils/money'
import { parseFees } from '../../parts/parseFees'

const feesWaivedBy = ({ ruleList = [] }: ExemptCoupon) => ruleList.map(waivedFee)

/**
 * Returns why a coupon can't be added to the chosen ones; undefined if it can. A coupon must waive at least one fee of
 * the order, and no fee that a chosen coupon already waives.
 */
export function couponProblem(
  coupon: ExemptCoupon,
  chosenCoupons: ExemptCoupon[],
  earningsRecord?: EarningsRecord,
): string | undefined {
  const fees = parseFees(earningsRecord)
  if (!feesWaivedBy(coupon).some((fee) => toCents(fees[fee]) > 0)) return '无此手续费可免除'
  const alreadyWaived = chosenCoupons.flatMap(feesWaivedBy)
  return feesWaivedBy(coupon).some((fee) => alreadyWaived.includes(fee)) ? '同类型券一次只可使用一张' : undefined
}

/** Returns the amount that the chosen coupons waive of each fee, in cents. */
export function calculateWaivedAmounts(
  chosenCoupons: ExemptCoupon[],
  earningsRecord?: EarningsRecord,
): Record<WaivableFee, number> {
  const fees = parseFees(earningsRecord)
  const waivedFees = chosenCoupons.flatMap(feesWaivedBy)
  const waivedAmount = (fee: WaivableFee) => (waivedFees.includes(fee) ? Math.max(0, toCents(fees[fee])) : 0)
  return {
    serviceCharge: waivedAmount('serviceCharge'),
    defectsAndVersionsMoney: waivedAmount('defectsAndVersionsMoney'),
    authenticityMoney: waivedAmount('authenticityMoney'),
  }
}
