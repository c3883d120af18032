/** What an order comes to, as the page shows it. The server reckons by itself; both count in whole cents. */
import { unitPrice } from '@/shop/goodsLines'
import type { CartLine } from '@/types/cart'
import type { Freight } from '@/types/checkout'
import type { Coupon } from '@/types/coupon'
import { cents, sum, yuan, type Amount } from '@/utils/money'

export interface Choices {
  /** What the chosen appraisals cost. */
  appraisalFee?: Amount
  /** Absent when the buyer picks the goods up. */
  freight?: Freight
  coupon?: Pick<Coupon, 'couponFull' | 'couponAmount'>
}

/** Amounts in cents. */
interface Summary {
  /** How many goods there are. */
  count: number
  points: number
  /** The goods with their appraisal. */
  money: number
  /** What the coupon takes off; absent while the order doesn't reach what it asks for. */
  discount?: number
  fromBalance: number
  payMoney: number
}

type Line = Pick<CartLine, 'quantity' | 'price' | 'negotiatePrice' | 'isBargaining' | 'integral'>

const total = (lines: Line[], amount: (line: Line) => number) =>
  // A quantity below 1 must never make an order cheaper. The server refuses it.
  lines.reduce((all, line) => all + Math.max(0, line.quantity || 0) * amount(line), 0)

/** The coupon comes off goods, appraisal and freight together; the balance pays as much of the rest as it holds. */
export function summarize(lines: Line[], { appraisalFee, freight, coupon }: Choices, balance?: Amount): Summary {
  const money = total(lines, (line) => cents(unitPrice(line))) + cents(appraisalFee)
  const whole = money + sum(freight?.postMoney, freight?.appraisalPostMoney)
  const discount = coupon && whole >= cents(coupon.couponFull) ? cents(coupon.couponAmount) : undefined
  const due = Math.max(0, whole - (discount ?? 0))
  const fromBalance = Math.min(due, Math.max(0, cents(balance)))
  return {
    count: total(lines, () => 1),
    points: total(lines, ({ integral = 0 }) => integral),
    money,
    discount,
    fromBalance,
    payMoney: due - fromBalance,
  }
}

/** Cents as "12.50"; nothing is a plain "0", and what isn't known a dash. */
export const yuanOrZero = (value?: number) => (value === undefined ? '—' : value > 0 ? yuan(value) : '0')
