import { serverNow } from '@/utils/dates'

/** A day with its one-hour windows for same-city delivery. */
interface DeliveryDay {
  /** "3-7" */
  date: string
  /** "（今天）" */
  label: string
  /** "15:00-16:00" */
  windows: string[]
}

const DAY_COUNT = 30
const [FIRST_HOUR, LAST_HOUR] = [9, 23]
const nearbyDayNames = ['今天', '明天', '后天']
const weekdayNames = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

const hours = Array.from({ length: LAST_HOUR - FIRST_HOUR + 1 }, (_, index) => FIRST_HOUR + index)
const windowOf = (hour: number) => `${hour}:00-${hour + 1}:00`

/** Late in the evening no windows are left today, so the list starts with tomorrow. */
export function deliveryDays(now = serverNow()): DeliveryDay[] {
  const days = Array.from({ length: DAY_COUNT }, (_, index) => {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + index)
    return {
      date: `${day.getMonth() + 1}-${day.getDate()}`,
      label: `（${nearbyDayNames[index] ?? weekdayNames[day.getDay()]}）`,
      windows: hours.filter((hour) => index > 0 || hour > now.getHours()).map(windowOf),
    }
  })
  return days.filter(({ windows }) => windows.length > 0)
}
