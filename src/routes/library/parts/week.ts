import { formatDate } from '@/utils/dates'

const WEEKDAY_NAMES = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']

/** Returns the days of the week that contains `anyDay`, from Monday to Sunday. */
export function weekOf(anyDay: Date) {
  const daysSinceMonday = (anyDay.getDay() + 6) % 7
  return WEEKDAY_NAMES.map((weekday, index) => {
    const date = formatDate(
      new Date(anyDay.getFullYear(), anyDay.getMonth(), anyDay.getDate() - daysSinceMonday + index),
    )
    return { weekday, date, dayOfMonth: date.slice(-2) }
  })
}
