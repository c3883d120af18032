/**
 * Calculates the amount of a refund. All amounts are in cents. The stand-in server uses this file too, so it imports
 * nothing from the app.
 */

interface PricedQuantity {
  /** Unit price. */
  price: number
  quantity: number
}

export interface RefundedOrder {
  /** Total payment, including balances, shipping and fees. */
  paidTotal: number
  paidForGoods: number
  /** Total of earlier after-sales requests, refunded or pending, including shipping and fees. */
  earlierRefunds: number
  earlierGoodsRefunds: number
  /** Goods that can still be included in an after-sales request. */
  refundableGoods: PricedQuantity[]
  /** Some goods are in a pending after-sales request, and can still be shipped if it fails. */
  hasPendingRequest: boolean
  /** Something has been shipped, so shipping and fees are only refunded with the whole order. */
  hasShipped: boolean
}

export interface RefundAmount {
  /** Total, including `fees`. */
  money: number
  /** Refunded shipping and fees. */
  fees: number
}

export const totalPrice = (goods: PricedQuantity[]) =>
  goods.reduce((total, { price, quantity }) => total + price * quantity, 0)
const totalQuantity = (goods: PricedQuantity[]) => goods.reduce((total, { quantity }) => total + quantity, 0)

/**
 * Returns the price of the requested goods. If a coupon has reduced the payment below that price, returns the remaining
 * payment for goods minus the full price of the goods that the buyer keeps.
 *
 * Also refunds shipping and fees if the request is for the whole order, or for its last goods while nothing has been
 * shipped. A pending request prevents this, as its goods can still be shipped.
 */
export function calculateRefund(
  order: RefundedOrder,
  requestedGoods: PricedQuantity[],
  isWholeOrder = false,
): RefundAmount {
  const {
    paidTotal,
    paidForGoods,
    earlierRefunds,
    earlierGoodsRefunds,
    refundableGoods,
    hasPendingRequest,
    hasShipped,
  } = order
  const remainingForGoods = Math.max(0, paidForGoods - earlierGoodsRefunds)
  const isLastGoods = requestedGoods.length > 0 && totalQuantity(requestedGoods) >= totalQuantity(refundableGoods)
  if (!hasPendingRequest && (isWholeOrder || (isLastGoods && !hasShipped))) {
    const money = Math.max(0, paidTotal - earlierRefunds)
    return { money, fees: Math.max(0, money - remainingForGoods) }
  }
  const cost = totalPrice(requestedGoods)
  return {
    money: cost <= remainingForGoods ? cost : Math.max(0, remainingForGoods - (totalPrice(refundableGoods) - cost)),
    fees: 0,
  }
}
