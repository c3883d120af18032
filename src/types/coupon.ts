import type { Id, Money } from './account'
import type { AppraisalType } from './checkout'

/** Treat any other type as a voucher. */
export const CouponType = { reduction: 1, voucher: 2, general: 3, feeExemption: 4 } as const

/**
 * Value in `ruleList` of coupons that waive the authenticity appraisal fee. Any other value waives the defects
 * appraisal fee.
 */
export const AUTHENTICITY_FEE_RULE = 'identify_authenticity'

export const CouponState = { unused: 1, used: 2, expired: 3 } as const
export type CouponState = (typeof CouponState)[keyof typeof CouponState]

/** Coupon on offer, or one that the user has claimed. For a claimed coupon, `id` is the id of the user's copy. */
export interface Coupon {
  id: number
  /** One of `CouponType`. */
  couponType: number
  couponAmount: Money
  /** Minimum order amount. */
  couponFull: Money
  couponTitle: string
  couponBrief: string
  /** Expiry date, formatted for display. */
  couponEnd?: string
  /** Whether the coupon applies to the requested cart lines. */
  isUse?: boolean
  /** How often a user can claim the coupon (-1: no limit), and how often this user has claimed it. */
  userReceive?: number
  userCount?: number
  /** Fees that the coupon waives. */
  ruleList?: { value: string }[]
  /** Products to which the coupon is limited. */
  useActionsList?: { id: Id; name: string }[]
}

/**
 * Fields that a page exposes with `defineExpose` to let the user choose one discount coupon or several fee coupons. The
 * coupon picker lists the page's coupons and writes the selection back.
 */
export interface CouponHolder {
  couponList: Coupon[]
  /** Index of the selected coupon in `couponList`; -1 for none. */
  couponIndex: number
  couponListFee: Coupon[]
  /** Selected fee coupons. These are full objects, despite the name. */
  couponFeeId: Coupon[]
}

/**
 * Query of the coupon picker, `product/coupon/coupon`. `isFee` lists fee coupons for the selected appraisals
 * (`isAppraisal`), `isPurchase` lists coupons for a purchase on behalf.
 */
export type CouponChoice = { isChoose: true; isFee?: true; isAppraisal?: AppraisalType; isPurchase?: true }
