import type { CalendarDay } from '@/types/news'
import { localDate } from '@/utils/dates'

interface MonthDay extends CalendarDay {
  day: number
  /** Its place in a week that begins on Sunday, from 1. */
  column: number
}
interface MonthBlock {
  /** "2024年03月" */
  month: string
  list: MonthDay[]
}

/** "2024年03月" for a day of that month. */
export const monthOf = (date: string) => `${date.slice(0, 4)}年${date.slice(5, 7)}月`

/** The days of a calendar month by month, in its order. Where days are missing, all others still stand below their weekday. */
export function monthBlocks(calendar: CalendarDay[]): MonthBlock[] {
  const blocks = new Map<string, MonthBlock>()
  for (const entry of calendar) {
    if (!entry.dataTime) continue
    const month = monthOf(entry.dataTime)
    const block = blocks.get(month) ?? { month, list: [] }
    const date = localDate(entry.dataTime)
    block.list.push({ ...entry, day: date.getDate(), column: date.getDay() + 1 })
    blocks.set(month, block)
  }
  return [...blocks.values()]
}
