import type { Id, Money } from './account'
import type { AppraisalType } from './checkout'

/** Any other type is a voucher. */
export const CouponType = { reduction: 1, voucher: 2, general: 3, feeExemption: 4 } as const

/** The rule of a coupon that waives the fee for the authenticity appraisal; any other waives the defects appraisal. */
export const WAIVES_AUTHENTICITY = 'identify_authenticity'

/** What has become of a coupon that somebody has. */
export const CouponState = { unused: 1, used: 2, expired: 3 } as const
export type CouponState = (typeof CouponState)[keyof typeof CouponState]

/** A coupon on offer, or one that the user has: `id` is then that of the user's own copy. */
export interface Coupon {
  id: number
  /** See CouponType. */
  couponType: number
  couponAmount: Money
  /** What the order must come to. */
  couponFull: Money
  couponTitle: string
  couponBrief: string
  /** The end of validity, as it is shown. */
  couponEnd?: string
  /** It can be used for the lines that were asked about. */
  isUse?: boolean
  /** How often one user may receive it (-1: always), and how often this one has. */
  userReceive?: number
  userCount?: number
  /** The fees that it waives. */
  ruleList?: { value: string }[]
  /** The products to which it is limited. */
  useActionsList?: { id: Id; name: string }[]
}

/**
 * What a page offers (`defineExpose`) that has a coupon chosen, or several that waive fees. The chooser lists the coupons
 * of the page and writes the choice back.
 */
export interface CouponHolder {
  couponList: Coupon[]
  /** The place of the chosen one in the list; -1: none. */
  couponIndex: number
  couponListFee: Coupon[]
  /** The chosen ones, as whole records. */
  couponFeeId: Coupon[]
}

/**
 * How such a page opens the chooser, `product/coupon/coupon`: for coupons that waive fees with `isFee` and the appraisals
 * that were chosen, for a purchase on behalf with `isPurchase`.
 */
export type CouponChoice = { isChoose: true; isFee?: true; isAppraisal?: AppraisalType; isPurchase?: true }
