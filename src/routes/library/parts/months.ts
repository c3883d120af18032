import type { CalendarDay } from '@/types/news'
import { localDate } from '@/utils/dates'

interface MonthDay extends CalendarDay {
  day: number
  /** Column in a week that starts on Sunday, from 1 to 7. */
  column: number
}
interface CalendarMonth {
  /** Format "2024年03月". */
  month: string
  list: MonthDay[]
}

export const monthTitle = (date: string) => `${date.slice(0, 4)}年${date.slice(5, 7)}月`

/**
 * Groups the days of a calendar by month, in the given order. `column` keeps each day under its weekday even if others
 * are missing.
 */
export function groupByMonth(calendar: CalendarDay[]): CalendarMonth[] {
  const blocks = new Map<string, CalendarMonth>()
  for (const entry of calendar) {
    if (!entry.dataTime) continue
    const month = monthTitle(entry.dataTime)
    const block = blocks.get(month) ?? { month, list: [] }
    const date = localDate(entry.dataTime)
    block.list.push({ ...entry, day: date.getDate(), column: date.getDay() + 1 })
    blocks.set(month, block)
  }
  return [...blocks.values()]
}
