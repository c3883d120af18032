import { serverNow } from '@/utils/dates'

/** A day with its one-hour windows for same-city delivery. */
interface SendDay {
  /** "3-7" */
  date: string
  /** "（今天）" */
  label: string
  /** "15:00-16:00" */
  windows: string[]
}

const DAYS = 30
const [FIRST, LAST] = [9, 23]
const nextDays = ['今天', '明天', '后天']
const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

const hours = Array.from({ length: LAST - FIRST + 1 }, (_, index) => FIRST + index)
const windowOf = (hour: number) => `${hour}:00-${hour + 1}:00`

/** Late in the evening no windows are left today, so the list starts with tomorrow. */
export function sendDays(now = serverNow()): SendDay[] {
  const days = Array.from({ length: DAYS }, (_, index) => {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + index)
    return {
      date: `${day.getMonth() + 1}-${day.getDate()}`,
      label: `（${nextDays[index] ?? weekdays[day.getDay()]}）`,
      windows: hours.filter((hour) => index > 0 || hour > now.getHours()).map(windowOf),
    }
  })
  return days.filter(({ windows }) => windows.length > 0)
}
