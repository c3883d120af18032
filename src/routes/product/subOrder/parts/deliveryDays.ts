import { serverNow } from '@/utils/dates'

/** A day with its one-hour windows for same-city delivery. */
interface DeliveryDay {
  /** Such as "3-7" for 7 March. */
  date: string
  /** Such as "（今天）". */
  label: string
  /** Such as "15:00-16:00". */
  windows: string[]
}

const DAY_COUNT = 30
/** Hours at which the first and the last window of a day start. */
const [FIRST_HOUR, LAST_HOUR] = [9, 23]
const nearbyDayNames = ['今天', '明天', '后天']
const weekdayNames = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

const startHours = Array.from({ length: LAST_HOUR - FIRST_HOUR + 1 }, (_, index) => FIRST_HOUR + index)
const windowOf = (hour: number) => `${hour}:00-${hour + 1}:00`

/** Returns the next days, starting with tomorrow if no window is left today. */
export function deliveryDays(now = serverNow()): DeliveryDay[] {
  const days = Array.from({ length: DAY_COUNT }, (_, index) => {
    const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() + index)
    return {
      date: `${day.getMonth() + 1}-${day.getDate()}`,
      label: `（${nearbyDayNames[index] ?? weekdayNames[day.getDay()]}）`,
      windows: startHours.filter((hour) => index > 0 || hour > now.getHours()).map(windowOf),
    }
  })
  return days.filter(({ windows }) => windows.length > 0)
}
