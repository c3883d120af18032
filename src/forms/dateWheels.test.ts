import { expect, test } from 'vitest'
import { formatSelectedDate, dateWheels, toWheelValues } from './dateWheels'
import { linkedWheels } from './wheels'

test.each([
  ['keeps a valid date', '2025-07-31 09:07', '2025-07-31 09:07'],
  ['returns February 28 instead of February 31', '2025-02-31 09:07', '2025-02-28 09:07'],
  ['returns February 29 instead of February 31 in a leap year', '2024-02-31 09:07', '2024-02-29 09:07'],
  ['returns the earliest date instead of one before it', '2023-01-01 00:00', '2023-05-20 08:30'],
  ['returns the latest date instead of one after it', '2026-12-31 23:59', '2026-03-05 12:00'],
  ['returns midnight for a date without a time', '2025-07-31', '2025-07-31 00:00'],
])('the date picker %s', (_, selectedDate, expectedDate) => {
  const wheels = linkedWheels(dateWheels('2023-05-20 08:30', '2026-03-05 12:00'), toWheelValues(selectedDate))
  expect(formatSelectedDate(wheels.map((it) => it.options[it.position]!))).toBe(expectedDate)
})
