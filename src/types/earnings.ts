import type { Id, Money } from './account'

/** What the platform takes off a seller's earnings; the postage of the goods is what the buyer has paid for it. */
export interface FeeBreakdown {
  serviceCharge?: Money
  authenticityMoney?: Money
  defectsAndVersionsMoney?: Money
  appraisalPostMoney?: Money
  postMoney?: Money
}

/** Whether the payment provider has paid it out. 2 stands for all in the tabs; no record bears it. */
export const EarningsStatus = { open: 0, settled: 1, all: 2 } as const

/** What a seller earns by one order. */
export interface EarningsRecord {
  orderId: Id
  /** The buyer. */
  avatar?: string
  userName?: string
  buyTime: string
  orderMoney: Money
  productName?: string
  skuNum?: number
  /** See OrderState. */
  orderState: number
  /** See EarningsStatus. */
  status: number
  /** Before what refunds take back. */
  earningsMoney: Money
  returnMoney?: Money
  /** Fees that coupons have waived already. */
  exemptMoney?: Money
  /** JSON text of a FeeBreakdown. */
  serviceCharge?: string
}

/** A coupon that waives one kind of fee. */
export interface ExemptCoupon {
  id: number
  couponTitle: string
  couponEnd?: string
  ruleList?: { value: string }[]
}

/** What the page of earnings offers to the one where coupons are used for a record. */
export interface ExemptHolder {
  exemptItem: EarningsRecord
}
