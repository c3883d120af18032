import type { Code, Id } from './account'

/** Response to a payment request for an order or a membership. */
export interface PayResponse {
  /** 115 (`ALREADY_PAYING`): a payment is in progress. Retry after 30 s. */
  code?: number
  /** 2 or 3: the server has settled the payment itself, so the app only checks the result. */
  type?: number
  /** 8 (`CASHIER`): the user pays on the web page `payUrl`. */
  channel?: number
  payUrl?: string
  timeStamp?: string
  nonceStr?: string
  packages?: string
  signType?: string
  sign?: string
}
export const PAYMENT_IN_PROGRESS = 115
export const CASHIER_CHANNEL = 8

export interface PayCheck {
  isSuccess?: boolean
}

/** Status of payments for wallet recharges and memberships. Any other status is an order payment. */
export const MEMBER_PAYMENT_STATUS = 4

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
  id: Id
}
/** Payment inside the companion mini program. For `status`, see `MEMBER_PAYMENT`. */
export type ProgramPayment = OrderPayment & {
  openId: string
  status?: Code
}
export type MemberPayment = {
  id: Id
  status: Code
}
/** Identifies the payment by its id, or by the plan's id if the server has settled it. */
export type MemberPaymentCheck = {
  logsId?: Id
  strategyId?: Id
}

export type ShareRecord = {
  type: ShareChannel
  uid?: Id
  /** Route of the shared page. */
  page: string
  merchantId?: Id
  shopId?: Id
  shareInfoType: ShareInfoType
  bindId: Id
}
