import type { CalendarDay } from '@/types/news'
import { parseTimestamp } from '@/utils/dates'

interface MonthDay extends CalendarDay {
  /** Day of the month. */
  day: number
  /** Column of the weekday in the calendar: 1 for Sunday to 7 for Saturday. */
  column: number
}
interface MonthBlock {
  /** Format "2024年03月". */
  month: string
  list: MonthDay[]
}

/** Returns "2024年03月" for "2024-03-05". */
export const monthTitle = (date: string) => `${date.slice(0, 4)}年${date.slice(5, 7)}月`

/** Groups the days of a calendar by month, in the given order. The response may lack some days. */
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
