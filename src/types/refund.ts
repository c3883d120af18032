import type { Id, Money } from './account'

/** How goods come back: by courier, to the store, or refused at delivery. */
export type RefundMethod = 1 | 2 | 3
/** Whether the goods had been received. */
export type RefundGoodState = 1 | 2

export interface RefundChoice<Code = Id> {
  label: string
  value: Code
}

/** What an after-sales request may choose from. */
export interface RefundChoices {
  /** Reasons for sending goods back. */
  reason: RefundChoice[]
  /** Reasons for money back alone. */
  refund: RefundChoice[]
  /** Couriers. */
  express: RefundChoice[]
}

/** The tabs of the buyer's after-sales list; without one it lists all. */
export const AfterSalesTab = { underWay: 1, completed: 2, failed: 3 } as const

/** Goods that a buyer gives back, or wants the money back for. */
export interface RefundProduct {
  productId?: Id
  productName: string
  /** JSON text of the goods as they were bought; lists take the picture from it. */
  history?: string
  pic?: string
  /** JSON text of a list of Specification, or "DEFAULT_SKU". */
  specs?: string
  payMoney: Money
  /** How many. */
  refundStock: number
  outcomeName?: string
  flawOutcomeName?: string
}

/** An after-sales request. */
export interface OrderRefund {
  id: number
  orderId: Id
  /** 1: money back alone, 2: goods sent back, 3: a difference in price. */
  refundType: number
  /** The order's `state` shows the same code as long as the request runs. */
  refundState: number
  stateName: string
  refundMoney: Money
  createDate: string
  listRefundProduct: RefundProduct[]
}
