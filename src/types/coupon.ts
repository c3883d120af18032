import type { Id, Money } from './account'
import type { AppraisalType } from './checkout'

/** Coupons of the type `feeExemption`, the fee coupons, waive fees; all others reduce the price. */
export const CouponType = { reduction: 1, voucher: 2, general: 3, feeExemption: 4 } as const

/**
 * Value in the `ruleList` of coupons that waive the fee for the authenticity check. Other fee coupons waive the fee for
 * the check for defects.
 */
export const AUTHENTICITY_FEE_RULE = 'identify_authenticity'

export const CouponState = { unused: 1, used: 2, expired: 3 } as const
export type CouponState = (typeof CouponState)[keyof typeof CouponState]

/** Coupon that the user can claim or has claimed. */
export interface Coupon {
  /** For a coupon that the user has claimed, the id of the user's copy of it. */
  id: number
  /** One of `CouponType`. Treat unknown types as `voucher`. */
  couponType: number
  couponAmount: Money
  /** Minimum order amount. */
  couponFull: Money
  couponTitle: string
  couponBrief: string
  /** Expiry date, formatted for display. */
  couponEnd?: string
  /** Whether the coupon applies to the cart lines in the request. */
  isUse?: boolean
  /** How often a user can claim the coupon; -1 means no limit. */
  userReceive?: number
  /** How often the signed-in user has claimed the coupon. */
  userCount?: number
  /** Fees that the coupon waives. */
  ruleList?: { value: string }[]
  /** Products to which the coupon is limited. */
  useActionsList?: { id: Id; name: string }[]
}

/**
 * Fields that a page exposes with `defineExpose` to let the user choose coupons: one that reduces the price, or several
 * fee coupons. The coupon picker lists the page's coupons and writes the selection back.
 */
export interface CouponHolder {
  /** Coupons that reduce the price. */
  couponList: Coupon[]
  /** Index of the selected coupon in `couponList`; -1 for none. */
  couponIndex: number
  couponListFee: Coupon[]
  /** Selected fee coupons: full objects, despite the name. */
  couponFeeId: Coupon[]
}

/** Query that makes the coupon list, `product/coupon/coupon`, return the selected coupons to a `CouponHolder`. */
export type CouponPickerQuery = {
  isChoose: true
  /** Lists the fee coupons instead of the others. */
  isFee?: true
  /** Selected appraisals to which the fee coupons must apply. */
  isAppraisal?: AppraisalType
  /** Lists coupons for the service fee of a `PurchaseRequest`. */
  isPurchase?: true
}
