import { expect, test } from 'vitest'
import { groupByMonth } from './months'

/** Server response with all days of a year. */
const createCalendar = (year: number) =>
  Array.from({ length: 366 }, (_, index) => new Date(Date.UTC(year, 0, 1 + index)).toISOString().slice(0, 10))
    .filter((date) => date.startsWith(String(year)))
    .map((dataTime) => ({ dataTime, count: 0, isDay: false }))

// The last two columns contain the first and the last day of the month, each with its weekday from 1 (Sunday) to 7.
test.each([
  ['starts on a Sunday', '2026年02月', [1, 1], [28, 7]],
  ['starts on a Saturday', '2026年08月', [1, 7], [31, 2]],
  ['is February of a leap year', '2028年02月', [1, 3], [29, 3]],
  ['is the last of a year', '2026年12月', [1, 3], [31, 5]],
])('places the first and the last day below their weekdays in a month that %s', (_, title, firstDay, lastDay) => {
  const months = groupByMonth(createCalendar(Number(title.slice(0, 4))))
  expect(months).toHaveLength(12)
  const { list } = months.find((it) => it.month === title)!
  expect([list[0], list.at(-1)].map((it) => [it!.day, it!.column])).toEqual([firstDay, lastDay])
})

test('places days below their weekdays when the response lacks the other days of the month', () => {
  const monday = '2026-03-09'
  const tuesday = '2026-03-31'
  const [march] = groupByMonth(createCalendar(2026).filter(({ dataTime }) => [monday, tuesday].includes(dataTime)))
  expect(march!.list.map(({ dataTime, column }) => [dataTime, column])).toEqual([
    [monday, 2],
    [tuesday, 3],
  ])
})
