import type { CartLine } from '@/types/cart'
import { toCents } from '@/utils/money'
import { unitPrice } from '../goodsLines'

/** Total price of the lines in cents, and their total in points. */
export const cartTotal = (lines: CartLine[]) => ({
  cents: lines.reduce((total, it) => total + it.quantity * toCents(unitPrice(it)), 0),
  points: lines.reduce((total, it) => total + it.quantity * Number(it.integral ?? 0), 0),
})
