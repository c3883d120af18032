/** Coupon that waives platform fees for a seller. */
export interface SellerCoupon {
  userId: number
  title: string
  end: string
  rules: string[]
  /** Set when the coupon has been used. */
  orderId?: number
}
