import { formatDate } from '@/utils/dates'

const WEEKDAY_NAMES = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']

/** Returns the days of the week that contains `day`, from Monday to Sunday. */
export function weekOf(day: Date) {
  const daysSinceMonday = (day.getDay() + 6) % 7
  return WEEKDAY_NAMES.map((name, index) => {
    const date = formatDate(new Date(day.getFullYear(), day.getMonth(), day.getDate() - daysSinceMonday + index))
    return { name, date, day: date.slice(-2) }
  })
}
