/**
 * Money is counted in whole cents, so that sums come out exact. The server gives amounts in yuan, as numbers or as
 * text: `cents` takes them in, ordinary arithmetic adds, multiplies and compares them, `yuan` writes them.
 */
import type { Money } from '@/types/account'

/** What a field holds that the server may leave out. */
export type Amount = Money | null | undefined

/** An amount in whole cents. What is absent, or no number, counts as nothing. */
export function cents(amount: Amount): number {
  const value = Number(amount ?? 0)
  // 1.005 × 100 is a little less than 100.5; it is rounded as it is written.
  return Number.isFinite(value) ? Math.round(Number((value * 100).toFixed(4))) : 0
}

/** The sum of some amounts, in cents. */
export const sum = (...amounts: Amount[]) => amounts.reduce<number>((total, amount) => total + cents(amount), 0)

/** Cents as "12.50". */
export const yuan = (value: number) => (value / 100).toFixed(2)

/** An amount of the server as "12.50". */
export const money = (amount: Amount) => yuan(cents(amount))

/** Whether what somebody has typed is an amount: figures with one point at most. */
export const isAmount = (text: string) => /^(\d+\.?\d*|\.\d+)$/.test(text)

/** Whether an amount in a field goes beyond whole cents. The server's own may end in more noughts. */
export const isTooFine = (text: string) => /\.\d{2,}[1-9]/.test(text)
