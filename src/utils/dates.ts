/** Dates and durations as the screen shows them. */

const SECOND = 1000
const MINUTE = 60 * SECOND
/** Minutes ahead of UTC. */
const CHINA = 8 * 60

const two = (value: number) => String(value).padStart(2, '0')
const clock = (...fields: number[]) => fields.map(two).join(':')

/**
 * Now, on the clock of the server: it writes Chinese time and doesn't say so. Whatever is compared with its texts, or sent as
 * one, begins here, so that it holds wherever the phone is.
 */
export const serverNow = () => new Date(Date.now() + (CHINA + new Date().getTimezoneOffset()) * MINUTE)

/** The date of a server text such as "2024-03-05 09:07:03"; not every phone can read it with "-". */
export const localDate = (text: string) => new Date(text.replace(/-/g, '/'))

/** "2024-03-05" */
export const dateText = (date: Date) => [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
/** "2024-03-05 09:07:03" */
export const timeText = (date: Date) =>
  `${dateText(date)} ${clock(date.getHours(), date.getMinutes(), date.getSeconds())}`
/** "2024年3月5日9时7分3秒" */
export const dateInWords = (date: Date) =>
  `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日` +
  `${date.getHours()}时${date.getMinutes()}分${date.getSeconds()}秒`

/** As "2024-03-05". */
export const today = () => dateText(serverNow())
/** As "2024-03-05 09:07". */
export const thisMinute = () => timeText(serverNow()).slice(0, -3)

/** Of a text such as "2024-03-05 09:07:03" the date as it stands there. */
export const dateIn = (text = '') => text.split(' ')[0]!
/** The same for its hour and minute, "09:07". */
export const clockIn = (text = '') => / (\d+:\d+)/.exec(text)?.[1] ?? ''

/** The month before that of a date such as "2024-03-05": "2024-02". */
export function monthBefore(date: string): string {
  const [year = NaN, month = NaN] = date.split('-').map(Number)
  return month === 1 ? `${year - 1}-12` : `${year}-${two(month - 1)}`
}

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
export function howLongAgo(moment: number, now = new Date()): string | undefined {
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
