/** Rules for combining fee coupons on one order. */
import { waivedFee, type WaivableFee } from '@/selling/exemptions'
import type { EarningsRecord, ExemptCoupon, FeeBreakdown } from '@/types/earnings'
import { fromJson } from '@/utils/json'
import { toCents } from '@/utils/money'

const feesOf = (record?: EarningsRecord) => fromJson<FeeBreakdown>(record?.serviceCharge) ?? {}
const waivedFees = ({ ruleList = [] }: ExemptCoupon) => ruleList.map(waivedFee)

/**
 * Returns the reason why a coupon can't be added to the chosen ones. For a coupon that waives several fees, one
 * applicable fee is enough.
 */
export function couponProblem(
  coupon: ExemptCoupon,
  chosen: ExemptCoupon[],
  record?: EarningsRecord,
): string | undefined {
  const fees = feesOf(record)
  if (!waivedFees(coupon).some((fee) => toCents(fees[fee]) > 0)) return '无此手续费可免除'
  const alreadyWaived = chosen.flatMap(waivedFees)
  return waivedFees(coupon).some((fee) => alreadyWaived.includes(fee)) ? '同类型券一次只可使用一张' : undefined
}

/** Returns the amounts that the chosen coupons waive, in cents. */
export function calculateWaivedAmounts(chosen: ExemptCoupon[], record?: EarningsRecord): Record<WaivableFee, number> {
  const [fees, waivedNames] = [feesOf(record), chosen.flatMap(waivedFees)]
  const amount = (fee: WaivableFee) => (waivedNames.includes(fee) ? Math.max(0, toCents(fees[fee])) : 0)
  return {
    serviceCharge: amount('serviceCharge'),
    defectsAndVersionsMoney: amount('defectsAndVersionsMoney'),
    authenticityMoney: amount('authenticityMoney'),
  }
}
