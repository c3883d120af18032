import type { CalendarDay } from '@/types/news'
import { parseTimestamp } from '@/utils/dates'

interface MonthDay extends CalendarDay {
  day: number
  /** Column in a week that starts on Sunday, from 1 to 7. */
  column: number
}
interface MonthBlock {
  /** Format "2024年03月". */
  month: string
  list: MonthDay[]
}

export const monthTitle = (date: string) => `${date.slice(0, 4)}年${date.slice(5, 7)}月`

/**
 * Groups the days of a calendar by month, in the given order. Thanks to `column`, each day stays below its weekday even
 * if the response lacks some days.
 */
export function groupByMonth(calendar: CalendarDay[]): MonthBlock[] {
  const months = new Map<string, MonthBlock>()
  for (const calendarDay of calendar) {
    if (!calendarDay.dataTime) continue
    const month = monthTitle(calendarDay.dataTime)
    const block = months.get(month) ?? { month, list: [] }
    const date = parseTimestamp(calendarDay.dataTime)
    block.list.push({ ...calendarDay, day: date.getDate(), column: date.getDay() + 1 })
    months.set(month, block)
  }
  return [...months.values()]
}
