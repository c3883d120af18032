import type { Code, Id } from './account'

/** How the server wants an order or a member payment to be paid. */
export interface PayResponse {
  /** 115: the order is being paid already, or must wait 30 s before the next try. */
  code?: number
  /** 2 or 3: settled on the server; the app only asks for the result. */
  type?: number
  /** 8: paid on the cashier's web page at `payUrl`. */
  channel?: number
  payUrl?: string
  timeStamp?: string
  nonceStr?: string
  packages?: string
  signType?: string
  sign?: string
}
export const ALREADY_PAYING = 115
export const CASHIER = 8

export interface PayCheck {
  isSuccess?: boolean
}

/** The status of a payment for a wallet recharge or a membership; any other pays an order. */
export const MEMBER_PAYMENT = 4

/** What a share record is about. */
export const ShareInfoType = {
  product: 1,
  communityGroup: 5,
  flashSale: 6,
  team: 7,
  newCustomer: 8,
  bargain: 9,
} as const
export type ShareInfoType = (typeof ShareInfoType)[keyof typeof ShareInfoType]

/** Where a share went: to a friend's chat, or to the timeline. */
export const ShareChannel = { chat: 1, timeline: 2 } as const
export type ShareChannel = (typeof ShareChannel)[keyof typeof ShareChannel]

/** What the payment provider wants to know of the payer's place. */
type Place = {
  province?: string
  city?: string
}
export type OrderPayment = Place & {
  id: Id
}
/** Inside the companion mini program; `status` as for a MemberPayment. */
export type ProgramPayment = OrderPayment & {
  openId: string
  status?: Code
}
export type MemberPayment = {
  id: Id
  status: Code
}
/** Names the payment by its number, or by the plan when the server has settled it. */
export type MemberPaymentCheck = {
  logsId?: Id
  strategyId?: Id
}

export type ShareRecord = {
  type: ShareChannel
  uid?: Id
  /** The route of the shared page. */
  page: string
  merchantId?: Id
  shopId?: Id
  shareInfoType: ShareInfoType
  bindId: Id
}
