import { dateText } from '@/utils/dates'

const names = ['星期一', '星期二', '星期三', '星期四', '星期五', '星期六', '星期日']

/** The seven days of a date's week, which begins on Monday. */
export function weekOf(today: Date) {
  const sinceMonday = (today.getDay() + 6) % 7
  return names.map((name, index) => {
    const date = dateText(new Date(today.getFullYear(), today.getMonth(), today.getDate() - sinceMonday + index))
    return { name, date, day: date.slice(-2) }
  })
}
