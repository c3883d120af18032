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
