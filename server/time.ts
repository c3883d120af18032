const DAY_MS = 86_400_000
/** Sample dates are relative to this time, so that views such as "this week" always have content. */
const serverStart = new Date()
const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Local time in the format of the responses: 2026-03-09 18:05:00. */
export const timeText = (time: Date) =>
  `${dateText(time)} ${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}:${twoDigits(time.getSeconds())}`
export const dateText = (time: Date) =>
  `${time.getFullYear()}-${twoDigits(time.getMonth() + 1)}-${twoDigits(time.getDate())}`

/** Time this many days after the server's start, or before it if `days` is negative. Fractions are allowed. */
export const timeInDays = (days: number) => new Date(serverStart.getTime() + days * DAY_MS)
export const dateInDays = (days: number) => dateText(timeInDays(days))
/** Date in the current week; 1 is Monday, 7 is Sunday. */
export const dateThisWeek = (day: number) => dateInDays(day - (serverStart.getDay() || 7))

/** Sorts by date, newest first. For equal dates the higher id comes first. */
export const latestFirst = <Dated extends { id: number; createDate: Date }>(rows: Dated[]) =>
  [...rows].sort((a, b) => b.createDate.getTime() - a.createDate.getTime() || b.id - a.id)

/** Relative time as the app displays it: "刚刚", "3小时前", "昨天 21:40", "3月9日". */
export function relativeTime(time: Date): string {
  const now = new Date()
  const minutes = Math.floor((now.getTime() - time.getTime()) / 60_000)
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (dateText(time) === dateText(now)) return `${Math.floor(minutes / 60)}小时前`
  if (dateText(time) === dateText(new Date(now.getTime() - DAY_MS)))
    return `昨天 ${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`
  const day = `${time.getMonth() + 1}月${time.getDate()}日`
  return time.getFullYear() === now.getFullYear() ? day : `${time.getFullYear()}年${day}`
}
