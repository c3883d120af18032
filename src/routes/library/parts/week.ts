import { dateText } from '@/utils/dates'

const names = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']

/** Returns the days of the week that contains `today`, from Monday to Sunday. */
export function weekOf(today: Date) {
  const sinceMonday = (today.getDay() + 6) % 7
  return names.map((name, index) => {
    const date = dateText(new Date(today.getFullYear(), today.getMonth(), today.getDate() - sinceMonday + index))
    return { name, date, day: date.slice(-2) }
  })
}
