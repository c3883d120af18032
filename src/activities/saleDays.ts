import { serverNow } from '@/utils/dates'

/** Flash sales are listed by day, for five days. Requests number the days from 1 (today). */
const nextDays = ['今天', '明天', '后天']
const NAMED_BY_DATE = [3, 4]

/** Second line of each day's tab. */
export const dayNotes = ['抢购中', '预热中', '预热中', '预热中', '预热中']

export const dayNames = (dateName: (month: number, day: number) => string) => [
  ...nextDays,
  ...NAMED_BY_DATE.map((days) => {
    const date = serverNow()
    date.setDate(date.getDate() + days)
    return dateName(date.getMonth() + 1, date.getDate())
  }),
]
