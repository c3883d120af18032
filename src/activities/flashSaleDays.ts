/** Flash sales are listed by day: today and the next four days. Requests number the days from 1 (today). */
import { serverNow } from '@/utils/dates'

/** Second line of each day's tab. */
export const flashSaleDayNotes = ['抢购中', '预热中', '预热中', '预热中', '预热中']

/** Returns the first line of each day's tab. `formatDate` formats the days that are more than two days ahead. */
export function flashSaleDayNames(formatDate: (month: number, day: number) => string): string[] {
  const dateInDays = (days: number) => {
    const date = serverNow()
    date.setDate(date.getDate() + days)
    return formatDate(date.getMonth() + 1, date.getDate())
  }
  return ['今天', '明天', '后天', dateInDays(3), dateInDays(4)]
}
