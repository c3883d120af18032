import type { Id, Money } from './account'

/** Fees deducted from a seller's earnings. */
export interface FeeBreakdown {
  /** Service fee of the operator. */
  serviceCharge?: Money
  /** Appraisal fee for checking the authenticity. */
  authenticityMoney?: Money
  /** Appraisal fee for checking for defects. */
  defectsAndVersionsMoney?: Money
  /** Cost of shipping via the appraisal centre. */
  appraisalPostMoney?: Money
  /** Not a fee: the shipping cost paid by the buyer, which is added to the earnings. */
  postMoney?: Money
}

/** Whether the seller has received the earnings. `all` is for filters only. */
export const EarningsStatus = { unsettled: 0, settled: 1, all: 2 } as const

/** Earnings of a seller from an order. */
export interface EarningsRecord {
  orderId: Id
  /** Avatar of the buyer. */
  avatar?: string
  /** Name of the buyer. */
  userName?: string
  buyTime: string
  orderMoney: Money
  productName?: string
  skuNum?: number
  orderState: number
  /** One of `EarningsStatus`. */
  status: number
  /** Earnings before `returnMoney` is deducted. */
  earningsMoney: Money
  /** Amount refunded to the buyer. */
  returnMoney?: Money
  /** Total of the fees that coupons have waived. */
  exemptMoney?: Money
  /** JSON text of a `FeeBreakdown`. */
  serviceCharge?: string
}

/** Coupon that waives fees of a seller. */
export interface ExemptCoupon {
  id: number
  couponTitle: string
  /** Expiry date, formatted for display. */
  couponEnd?: string
  /** Fees that the coupon waives. */
  ruleList?: { value: string }[]
}

/** Field that the earnings page exposes to the page where the seller uses fee coupons for the order. */
export interface EarningsRecordHolder {
  exemptItem: EarningsRecord
}
