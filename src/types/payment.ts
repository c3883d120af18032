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

export interface PayCheck {
  isSuccess?: boolean
}
