import { expect, test } from 'vitest'
import { cents, money, sum, yuan } from './money'

test.each([
  [12.5, '12.50'],
  ['12.5', '12.50'],
  ['0', '0.00'],
  [1.005, '1.01'],
  [-20, '-20.00'],
  [null, '0.00'],
  ['', '0.00'],
  ['面议', '0.00'],
])('formats %s as %s', (amount, text) => expect(money(amount)).toBe(text))

test('adds and multiplies amounts exactly, whether they are strings or numbers', () => {
  expect(0.1 + 0.2).not.toBe(0.3)
  expect(sum('0.1', 0.2, undefined)).toBe(cents(0.3))
  expect(yuan(cents('1.1') * 3)).toBe('3.30')
  expect(yuan(cents(50) - cents('12.3'))).toBe('37.70')
})
