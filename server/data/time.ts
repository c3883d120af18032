/** Dates of the samples, counted from the moment the server starts, so that "this week" always has something to show. */
const DAY = 86_400_000
const start = new Date()
const two = (value: number) => String(value).padStart(2, '0')

/** Local time, as the server writes it: 2026-03-09 18:05:00. */
export const timeText = (time: Date) =>
  `${dateText(time)} ${two(time.getHours())}:${two(time.getMinutes())}:${two(time.getSeconds())}`
export const dateText = (time: Date) => `${time.getFullYear()}-${two(time.getMonth() + 1)}-${two(time.getDate())}`

/** The day so many days from now; a part of a day gives a time of day to `timeText`. */
export const fromNow = (days: number) => new Date(start.getTime() + days * DAY)
export const inDays = (days: number) => dateText(fromNow(days))
/** A day of the current week: 1 is its Monday, 7 its Sunday. */
export const thisWeek = (day: number) => inDays(day - (start.getDay() || 7))
