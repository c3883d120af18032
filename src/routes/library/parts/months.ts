import type { CalendarDay } from '@/types/news'
import { parseTimestamp } from '@/utils/dates'

interface MonthDay extends CalendarDay {
  day: number
  /** Column in a week that starts on Sunday, from 1 to 7. */
  column: number
}
interface CalendarMonth {
  /** Format "2024年03月". */
  title: string
  days: MonthDay[]
}

export const monthTitle = (date: string) => `${date.slice(0, 4)}年${date.slice(5, 7)}月`

/**
 * Groups the days of a calendar by month, in the given order. Thanks to `column`, each day stays below its weekday even
 * if the response lacks some days.
 */
export function groupByMonth(calendar: CalendarDay[]): CalendarMonth[] {
  const months = new Map<string, CalendarMonth>()
  for (const calendarDay of calendar) {
    if (!calendarDay.dataTime) continue
    const title = monthTitle(calendarDay.dataTime)
    const month = months.get(title) ?? { title, days: [] }
    const date = parseTimestamp(calendarDay.dataTime)
    month.days.push({ ...calendarDay, day: date.getDate(), column: date.getDay() + 1 })
    months.set(title, month)
  }
  return [...months.values()]
}
