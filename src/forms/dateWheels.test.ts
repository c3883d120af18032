import { expect, test } from 'vitest'
import { formatSelectedDate, dateWheels, toWheelValues } from './dateWheels'
import { linkedWheels } from './wheels'

test.each([
  ['a valid date, unchanged', '2025-07-31 09:07', '2025-07-31 09:07'],
  ['February 28 instead of February 31', '2025-02-31 09:07', '2025-02-28 09:07'],
  ['February 29 in a leap year', '2024-02-31 09:07', '2024-02-29 09:07'],
  ['the earliest date instead of one before it', '2023-01-01 00:00', '2023-05-20 08:30'],
  ['the latest date instead of one after it', '2026-12-31 23:59', '2026-03-05 12:00'],
  ['midnight if there is no time', '2025-07-31', '2025-07-31 00:00'],
])('returns a valid date within the limits: %s', (_, turnedTo, date) => {
  const wheels = linkedWheels(dateWheels('2023-05-20 08:30', '2026-03-05 12:00'), toWheelValues(turnedTo))
  expect(formatSelectedDate(wheels.map((it) => it.options[it.at]!))).toBe(date)
})
