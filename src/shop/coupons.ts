import { AppraisalType } from '@/types/checkout'
import { CouponType, AUTHENTICITY_FEE_RULE, type Coupon } from '@/types/coupon'

const typeNames: Record<number, string> = {
  [CouponType.reduction]: '满减券',
  [CouponType.general]: '通用券',
  [CouponType.feeExemption]: '免除券',
}
export const couponTypeName = ({ couponType }: Pick<Coupon, 'couponType'>) => typeNames[couponType] ?? '代金券'

export const waivesFees = ({ couponType }: Pick<Coupon, 'couponType'>) => couponType === CouponType.feeExemption

/** Codes of the fees that a coupon waives. */
const rulesOf = ({ ruleList = [] }: Coupon) => ruleList.map(({ value }) => value)

/** Whether there is a fee that both coupons waive. */
export const haveSameRule = (one: Coupon, other: Coupon) => rulesOf(one).some((rule) => rulesOf(other).includes(rule))

/** Whether the selected appraisal includes every fee that the coupon waives. Without an appraisal any coupon fits. */
export const fitsAppraisal = (coupon: Coupon, appraisal?: AppraisalType) =>
  rulesOf(coupon).every((rule) => {
    const appraisalWithoutFee = rule === AUTHENTICITY_FEE_RULE ? AppraisalType.defects : AppraisalType.authenticity
    return appraisal !== appraisalWithoutFee
  })
