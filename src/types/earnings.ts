import type { Id, Money } from './account'

/** Fees deducted from a seller's earnings, except `postMoney`: the shipping cost paid by the buyer, which is added. */
export interface FeeBreakdown {
  serviceCharge?: Money
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  appraisalPostMoney?: Money
  postMoney?: Money
}

/** Payout status. `all` is only a filter; records have one of the others. */
export const EarningsStatus = { unsettled: 0, settled: 1, all: 2 } as const

export interface EarningsRecord {
  orderId: Id
  /** Avatar and name of the buyer. */
  avatar?: string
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
  /** Fees already waived by coupons. */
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

/** Field that the earnings page exposes to the page where fee coupons are applied to a record. */
export interface EarningsRecordHolder {
  exemptItem: EarningsRecord
}
