/** Coupon that waives platform fees for a seller. */
export interface SellerCoupon {
  userId: number
  title: string
  /** Time of expiry, for example 2026-03-09 23:59:59. */
  end: string
  /** Codes of the fees that the coupon waives, for example `seller_service_charge`. */
  waivedFeeCodes: string[]
  /** The order for which the seller used the coupon. */
  orderId?: number
}
