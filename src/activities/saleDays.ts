import { serverNow } from '@/utils/dates'

/** The five days between which people choose among flash sales. In requests today is 1. */
const nextDays = ['今天', '明天', '后天']
const NAMED_BY_DATE = [3, 4]

/** What stands below the name of each day. */
export const dayNotes = ['抢购中', '预热中', '预热中', '预热中', '预热中']

export const dayNames = (dateName: (month: number, day: number) => string) => [
  ...nextDays,
  ...NAMED_BY_DATE.map((days) => {
    const date = serverNow()
    date.setDate(date.getDate() + days)
    return dateName(date.getMonth() + 1, date.getDate())
  }),
]
