import { serverNow } from '@/utils/dates'

/** Flash sales are listed by day, for five days. Requests number the days from 1 (today). */
const firstDayNames = ['今天', '明天', '后天']
const DAYS_NAMED_BY_DATE = [3, 4]

/** Second line of each day's tab. */
export const flashSaleDayNotes = ['抢购中', '预热中', '预热中', '预热中', '预热中']

export const flashSaleDayNames = (formatDate: (month: number, day: number) => string) => [
  ...firstDayNames,
  ...DAYS_NAMED_BY_DATE.map((days) => {
    const date = serverNow()
    date.setDate(date.getDate() + days)
    return formatDate(date.getMonth() + 1, date.getDate())
  }),
]
