import { expect, test } from 'vitest'
import { weekOf } from './week'

test.each([
  ['a Monday', '2024/03/04', '2024-03-04', '2024-03-10'],
  ['a Sunday', '2024/03/10', '2024-03-04', '2024-03-10'],
  ['the first day of a year', '2025/01/01', '2024-12-30', '2025-01-05'],
  ['a day at the end of February', '2024/02/28', '2024-02-26', '2024-03-03'],
])('returns the days from Monday to Sunday of the week that contains %s', (_, anyDay, monday, sunday) => {
  const days = weekOf(new Date(anyDay))
  expect([days[0], days[6]]).toEqual([
    { weekday: '星期一', date: monday, dayOfMonth: monday.slice(-2) },
    { weekday: '星期日', date: sunday, dayOfMonth: sunday.slice(-2) },
  ])
})
