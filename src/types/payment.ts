import type { Code, Id } from './account'

/** Response to a request to pay for an order, a membership or a wallet recharge. */
export interface PayResponse {
  /** Orders only. `PAYMENT_IN_PROGRESS`: an earlier payment of the order is still in progress. */
  code?: number
  /**
   * 2 or 3: the server has settled the payment itself, for example from the user's balance. The app only has to check
   * the result. Responses of `member_pay` use only 2.
   */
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
export const PAYMENT_IN_PROGRESS = 115
export const CASHIER_CHANNEL = 8

export interface PaymentResult {
  isSuccess?: boolean
}

/** Value of `status` in payments for memberships and wallet recharges. Payments for orders have no status. */
export const MEMBER_PAYMENT_STATUS = 4

/** What a user has shared, visited or added to the favourites: a product, or an activity of this type. */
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

/** Region that the app has looked up last, for the payment provider. Empty if there is none. */
type PayerLocation = {
  province?: string
  city?: string
}
export type OrderPayment = PayerLocation & {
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
/** Asks whether a `MemberPayment` has arrived. One of the two fields contains the id of the payment. */
export type MemberPaymentCheck = {
  logsId?: Id
  /** Used instead of `logsId` if the server has settled the payment itself. */
  strategyId?: Id
}

/** Reports to the server that a user has shared a product or an activity. */
export type ShareRecord = {
  type: ShareChannel
  uid?: Id
  /** Route of the shared page. */
  page: string
  merchantId?: Id
  shopId?: Id
  shareInfoType: ShareInfoType
  /** Id of the product. For activities, two ids joined by "_" (see `ShareSubject`). */
  bindId: Id
}
