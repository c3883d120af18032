/**
 * Calculates the amount of a refund in whole cents. The stand-in server uses this file too, so it imports nothing from
 * the app.
 */

/** Unit price in cents, and quantity. */
interface PricedPieces {
  price: number
  quantity: number
}

export interface RefundedOrder {
  /** Total payment including balances, and the part of it for goods. */
  paid: number
  paidForGoods: number
  /** Total of earlier requests, refunded or pending, and the part of it for goods. */
  returned: number
  returnedForGoods: number
  /** Goods that aren't in an after-sales request yet. */
  free: PricedPieces[]
  /** Some goods are in a pending request, and will be shipped if that request fails. */
  isAnyAsked: boolean
  /** Something has been shipped, so shipping and fees are only refunded with the whole order. */
  hasLeft: boolean
}

/** Total refund, and the part of it for shipping and fees. */
export interface RefundWorth {
  money: number
  fees: number
}

export const costOf = (goods: PricedPieces[]) =>
  goods.reduce((total, { price, quantity }) => total + price * quantity, 0)
const countOf = (goods: PricedPieces[]) => goods.reduce((total, { quantity }) => total + quantity, 0)

/**
 * Refunds the price of the goods as long as the remaining payment covers it. A coupon was granted for all goods
 * together, so if the payment doesn't cover the price, the goods that the buyer keeps count at full price. Shipping and
 * fees are refunded with the whole order, or with the last goods of an order of which nothing has been shipped; in both
 * cases only if no goods of a pending request can still be shipped.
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
