import { expect, test } from 'vitest'
import { weekOf } from './week'

test.each([
  ['a Monday', '2024/03/04', '2024-03-04', '2024-03-10'],
  ['a Sunday', '2024/03/10', '2024-03-04', '2024-03-10'],
  ['the first day of a year', '2025/01/01', '2024-12-30', '2025-01-05'],
  ['a day at the end of February', '2024/02/28', '2024-02-26', '2024-03-03'],
])('returns the week from Monday to Sunday for %s', (_, today, first, last) => {
  const days = weekOf(new Date(today))
  expect([days[0], days[6]]).toEqual([
    { name: '星期一', date: first, day: first.slice(-2) },
    { name: '星期日', date: last, day: last.slice(-2) },
  ])
})
