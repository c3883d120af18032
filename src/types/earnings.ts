import type { Id, Money } from './account'

/** Fees deducted from a seller's earnings. */
export interface FeeBreakdown {
  serviceCharge?: Money
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  appraisalPostMoney?: Money
  /** Not a fee: the shipping cost paid by the buyer, which is added to the earnings. */
  postMoney?: Money
}

/** Status of a payout. `all` is for filters only. */
export const EarningsStatus = { unsettled: 0, settled: 1, all: 2 } as const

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
  /** One of `OrderState`. */
  orderState: number
  /** One of `EarningsStatus`. */
  status: number
  /** Before the deduction of refunds (`returnMoney`). */
  earningsMoney: Money
  returnMoney?: Money
  /** Total of the fees that coupons have waived. */
  exemptMoney?: Money
  /** JSON text of a `FeeBreakdown`. */
  serviceCharge?: string
}

export interface FeeCoupon {
  id: number
  couponTitle: string
  couponEnd?: string
  ruleList?: { value: string }[]
}

/** Field that the earnings page exposes to the fee coupon page, which applies coupons to this record. */
export interface EarningsRecordHolder {
  exemptItem: EarningsRecord
}
