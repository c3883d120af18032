import { expect, test } from 'vitest'
import { toCents, formatMoney, sumInCents, formatCents } from './money'

test.each([
  [12.5, '12.50'],
  ['12.5', '12.50'],
  ['0', '0.00'],
  [1.005, '1.01'],
  [-20, '-20.00'],
  [null, '0.00'],
  ['', '0.00'],
  ['面议', '0.00'],
])('formats %s as %s', (amount, text) => expect(formatMoney(amount)).toBe(text))

test('calculates in cents without rounding errors, whether amounts are strings or numbers', () => {
  expect(sumInCents('0.1', 0.2, undefined)).toBe(toCents(0.3))
  expect(formatCents(toCents('1.1') * 3)).toBe('3.30')
  expect(formatCents(toCents(50) - toCents('12.3'))).toBe('37.70')
})
