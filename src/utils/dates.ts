/** Dates and durations as the screen shows them. */

const SECOND = 1000
const MINUTE = 60 * SECOND
/** Minutes ahead of UTC. */
const CHINA = 8 * 60

const two = (value: number) => String(value).padStart(2, '0')
const clock = (...fields: number[]) => fields.map(two).join(':')

const fieldsOf = (date: Date) => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
  hour: date.getHours(),
  minute: date.getMinutes(),
  second: date.getSeconds(),
})

/**
 * Now, on the clock of the server: it writes Chinese time and doesn't say so. Whatever is compared with its texts, or sent as
 * one, begins here, so that it holds wherever the phone is.
 */
export const serverNow = () => new Date(Date.now() + (CHINA + new Date().getTimezoneOffset()) * MINUTE)

/** The date of a server text such as "2024-03-05 09:07:03"; not every phone can read it with "-". */
export const localDate = (text: string) => new Date(text.replace(/-/g, '/'))

/** `t1` is "2024/03/05 09:07:03", `t2` is "2024-03-05". */
export function formatTime(date: Date): { t1: string; t2: string } {
  const { year, month, day, hour, minute, second } = fieldsOf(date)
  const parts = [year, two(month), two(day)]
  return { t1: `${parts.join('/')} ${clock(hour, minute, second)}`, t2: parts.join('-') }
}

/** A moment in Unix seconds as "2024-03-05 09:07:03". */
export const transTime = (seconds: number | string) =>
  formatTime(new Date(Number(seconds) * 1000)).t1.replace(/\//g, '-')

/** "2024年3月5日9时7分3秒" */
export function fomatTime(value: Date | number | string): string {
  const { year, month, day, hour, minute, second } = fieldsOf(new Date(value))
  return `${year}年${month}月${day}日${hour}时${minute}分${second}秒`
}

/** Now, as "2024-03-05 09:07" or its date alone. */
export function getCurrentDateTiem(dateOnly = false): string {
  const now = serverNow()
  const date = formatTime(now).t2
  return dateOnly ? date : `${date} ${clock(now.getHours(), now.getMinutes())}`
}

/** The date of a text such as "2024-03-05 09:07:03", or its hour and minute, both as they stand there. */
export function captureTime(text = '', timeOnly = false): string {
  const [date = '', time = ''] = text.split(' ')
  return timeOnly ? time.split(':').slice(0, 2).join(':') : date
}

/** The month of a date "2024-03-05" and the one before it. */
export function getPreMonth(text: string): { t1: string; t2: string } {
  const [year = '', month = ''] = text.split('-')
  const before = Number(month) === 1 ? `${Number(year) - 1}-12` : `${year}-${two(Number(month) - 1)}`
  return { t1: `${year}-${month}`, t2: before }
}

/** Whether a moment is still to come. */
export const dateDiff = (value: Date | number | string) => Date.now() <= new Date(value).getTime()

const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const ages: [unit: number, text: string][] = [
  [30 * DAY, '月前'],
  [7 * DAY, '周前'],
  [DAY, '天前'],
  [HOUR, '小时前'],
  [MINUTE, '分钟前'],
]

/** How long ago a moment in milliseconds was; nothing for one still to come. */
export function getDateDiff(moment: number, now = new Date()): string | undefined {
  const elapsed = now.getTime() - moment
  if (elapsed < 0) return undefined
  const age = ages.find(([unit]) => elapsed >= unit)
  return age ? Math.floor(elapsed / age[0]) + age[1] : '刚刚'
}

/** Seconds left as "01天01:01:01". */
export function formatDayTimes(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  return `${two(Math.floor(hours / 24))}天${clock(hours % 24, Math.floor(seconds / 60) % 60, Math.floor(seconds % 60))}`
}

/** Seconds as "25:00:59"; hours go on counting beyond a day. */
export const formatTimes = (seconds: number) =>
  clock(Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.floor(seconds % 60))

/** The length of a video as "01:15"; minutes go on counting beyond an hour. */
export const formatDuration = (seconds = 0) => clock(Math.floor(seconds / 60), Math.floor(seconds % 60))
/** A place in a video as "01:15", from an hour on as "01:15:00". */
export const formatPosition = (seconds: number) => (seconds < 3600 ? formatDuration(seconds) : formatTimes(seconds))
