/** Order totals in whole cents. The server calculates them independently when the order is placed. */
import { unitPrice } from '@/shop/goodsLines'
import type { CartLine } from '@/types/cart'
import type { ShippingCost } from '@/types/checkout'
import type { Coupon } from '@/types/coupon'
import { toCents, sumInCents, formatCents, type Amount } from '@/utils/money'

/** Charges and discount in addition to the price of the goods. */
export interface Adjustments {
  appraisalFee?: Amount
  /** Undefined for pickup, and while the freight is unknown. */
  freight?: ShippingCost
  coupon?: Pick<Coupon, 'couponFull' | 'couponAmount'>
}

/** Amounts in cents. */
interface Summary {
  /** Number of units. */
  count: number
  points: number
  /** Goods including appraisal, without freight. */
  money: number
  /** Discount by the coupon; undefined without a coupon, or if the order is below the coupon's minimum amount. */
  discount?: number
  /** Part of the amount due that the selected balance covers. */
  balancePayment: number
  /** Rest of the amount due, which the buyer pays after placing the order. */
  payMoney: number
}

type Line = Pick<CartLine, 'quantity' | 'price' | 'negotiatePrice' | 'isBargaining' | 'integral'>

const sumOfUnits = (lines: Line[], unitAmount: (line: Line) => number) =>
  // A quantity below 1 must not make the order cheaper. The server rejects it.
  lines.reduce((subtotal, line) => subtotal + Math.max(0, line.quantity || 0) * unitAmount(line), 0)

/**
 * Calculates the totals. The coupon applies to goods, appraisal and freight together. `balance` is the amount on the
 * balance that pays as much of the rest as it can.
 */
export function summarize(lines: Line[], { appraisalFee, freight, coupon }: Adjustments, balance?: Amount): Summary {
  const money = sumOfUnits(lines, (line) => toCents(unitPrice(line))) + toCents(appraisalFee)
  const grandTotal = money + sumInCents(freight?.postMoney, freight?.appraisalPostMoney)
  const discount = coupon && grandTotal >= toCents(coupon.couponFull) ? toCents(coupon.couponAmount) : undefined
  const due = Math.max(0, grandTotal - (discount ?? 0))
  const balancePayment = Math.min(due, Math.max(0, toCents(balance)))
  return {
    count: sumOfUnits(lines, () => 1),
    points: sumOfUnits(lines, ({ integral = 0 }) => integral),
    money,
    discount,
    balancePayment,
    payMoney: due - balancePayment,
  }
}

/** Formats an amount in cents as "12.50", 0 as "0", and an unknown amount as a dash. */
export function formatTotal(cents?: number): string {
  if (cents === undefined) return '—'
  return cents > 0 ? formatCents(cents) : '0'
}
