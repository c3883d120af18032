/** A coupon by which the platform waives some of its fees. */
export interface SellerCoupon {
  userId: number
  title: string
  end: string
  rules: string[]
  /** For which order it was used. */
  orderId?: number
}
