/**
 * Money is calculated in whole cents, to avoid rounding errors. The server sends amounts in yuan, as numbers or text:
 * `toCents` converts them for calculations, `formatCents` formats the result.
 */
import type { Money } from '@/types/account'

export type Amount = Money | null | undefined

/** Converts an amount in yuan to whole cents. Missing or malformed amounts count as 0. */
export function toCents(amount: Amount): number {
  const value = Number(amount ?? 0)
  // 1.005 * 100 is slightly less than 100.5; `toFixed` corrects that before rounding.
  return Number.isFinite(value) ? Math.round(Number((value * 100).toFixed(4))) : 0
}

/** Adds up amounts in yuan; returns cents. */
export const sumInCents = (...amounts: Amount[]) =>
  amounts.reduce<number>((total, amount) => total + toCents(amount), 0)

/** Formats cents as "12.50". */
export const formatCents = (cents: number) => (cents / 100).toFixed(2)

/** Formats an amount in yuan as "12.50". */
export const formatMoney = (amount: Amount) => formatCents(toCents(amount))

/** Whether the input is an amount: digits with at most one decimal point. */
export const isAmount = (text: string) => /^(\d+\.?\d*|\.\d+)$/.test(text)

/** Whether an amount has fractions of a cent. Trailing zeros don't count, as amounts from the server may have them. */
export const hasPartialCents = (text: string) => /\.\d{2,}[1-9]/.test(text)
