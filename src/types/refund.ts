import type { Id, Money } from './account'

/** What a buyer asks for: the money alone, to send goods back, or a difference in price. */
export const RefundType = { money: 1, goods: 2, difference: 3 } as const

/** How far an after-sales request is. */
export const RefundState = {
  asked: 30,
  refused: 32,
  /** The goods can be sent back. */
  approved: 35,
  goodsOnTheirWay: 36,
  goodsReceived: 39,
  toPay: 40,
  paying: 41,
  failed: 42,
  refunded: 43,
  cancelled: 49,
} as const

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
  reason?: RefundChoice[]
  /** Reasons for money back alone. */
  refund?: RefundChoice[]
  /** Couriers. */
  express?: RefundChoice[]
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
  /** See RefundType. */
  refundType: number
  /** See RefundState. */
  refundState: number
  stateName: string
  refundMoney: Money
  createDate: string
  listRefundProduct?: RefundProduct[]
}
