/** What a refund brings, in whole cents. The stand-in server reckons by this too, so nothing of the app is needed here. */

/** Some pieces at this price. */
interface PricedPieces {
  price: number
  quantity: number
}

/** What of an order counts for its refunds. */
export interface RefundedOrder {
  /** The whole payment, balances too, and how much of it was for goods. */
  paid: number
  paidForGoods: number
  /** What earlier requests have brought, or still may; and how much of it was for goods. */
  returned: number
  returnedForGoods: number
  /** Goods that aren't in after-sales yet. */
  free: PricedPieces[]
  /** Others are, and will be sent if their request comes to nothing. */
  isAnyAsked: boolean
  /** Something is on its way, so that freight and fees are spent. */
  hasLeft: boolean
}

/** All that the buyer gets, and how much of it is freight and fees. */
export interface RefundWorth {
  money: number
  fees: number
}

export const costOf = (goods: PricedPieces[]) =>
  goods.reduce((total, { price, quantity }) => total + price * quantity, 0)
const countOf = (goods: PricedPieces[]) => goods.reduce((total, { quantity }) => total + quantity, 0)

/**
 * What goods have cost comes back, as long as that much of the payment is left. A coupon was given for all goods together,
 * so where it isn't, what the buyer keeps counts at its full price. Freight and fees come back too, with the whole order or
 * with the last goods of one that has never left: once nothing else can still be sent.
 */
export function refundWorth(order: RefundedOrder, wanted: PricedPieces[], isWhole = false): RefundWorth {
  const { paid, paidForGoods, returned, returnedForGoods, free, isAnyAsked, hasLeft } = order
  const goodsLeft = Math.max(0, paidForGoods - returnedForGoods)
  const isRest = wanted.length > 0 && countOf(wanted) >= countOf(free)
  if (!isAnyAsked && (isWhole || (isRest && !hasLeft))) {
    const money = Math.max(0, paid - returned)
    return { money, fees: Math.max(0, money - goodsLeft) }
  }
  const cost = costOf(wanted)
  return { money: cost <= goodsLeft ? cost : Math.max(0, goodsLeft - (costOf(free) - cost)), fees: 0 }
}
