import type { Code, Id } from './account'

/** Response to a payment request for an order or a membership. */
export interface PayResponse {
  /** `PAYMENT_IN_PROGRESS`: the order is already being paid. Retry after 30 s. */
  code?: number
  /** 2 or 3: the server has completed the payment itself, and the app only has to check the result. */
  type?: number
  /** `CASHIER_CHANNEL`: the user pays on the web page `payUrl`. */
  channel?: number
  payUrl?: string
  timeStamp?: string
  nonceStr?: string
  packages?: string
  signType?: string
  sign?: string
}
/** Value of `code` in a `PayResponse`. */
export const PAYMENT_IN_PROGRESS = 115
/** Value of `channel` in a `PayResponse`. */
export const CASHIER_CHANNEL = 8

export interface PaymentResult {
  /** Whether the payment has arrived. */
  isSuccess?: boolean
}

/** Value of `status` in payments for memberships and wallet recharges. Payments with another status are for orders. */
export const MEMBER_PAYMENT_STATUS = 4

/** What a user has shared or visited: a product, or the kind of activity. */
export const ShareInfoType = {
  product: 1,
  communityGroup: 5,
  flashSale: 6,
  team: 7,
  newCustomer: 8,
  bargain: 9,
} as const
export type ShareInfoType = (typeof ShareInfoType)[keyof typeof ShareInfoType]

/** Target of a share: a chat or the social timeline. */
export const ShareChannel = { chat: 1, timeline: 2 } as const
export type ShareChannel = (typeof ShareChannel)[keyof typeof ShareChannel]

/** Location of the payer, required by the payment provider. */
type PayerLocation = {
  province?: string
  city?: string
}
export type OrderPayment = PayerLocation & {
  /** Id of the order. */
  id: Id
}
/** Payment in the companion mini program. */
export type ProgramPayment = OrderPayment & {
  /** The user's id in WeChat. */
  openId: string
  /** `MEMBER_PAYMENT_STATUS`; absent for orders. */
  status?: Code
}
/** Payment for a membership or a wallet recharge. */
export type MemberPayment = {
  id: Id
  /** `MEMBER_PAYMENT_STATUS`. */
  status: Code
}
/** Asks whether a `MemberPayment` has arrived. Contains one of the two ids. */
export type MemberPaymentCheck = {
  /** Id of the payment. */
  logsId?: Id
  /** Id of the membership plan, if the server has completed the payment itself. */
  strategyId?: Id
}

/** Reports to the server that a user has shared a product or an activity. */
export type ShareRecord = {
  type: ShareChannel
  /** Id of the user. */
  uid?: Id
  /** Route of the shared page. */
  page: string
  merchantId?: Id
  shopId?: Id
  shareInfoType: ShareInfoType
  /** Id of the product or, for activities, ids joined by "_". */
  bindId: Id
}
