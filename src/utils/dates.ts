const SECOND_MS = 1000
const MINUTE_MS = 60 * SECOND_MS
const HOUR_MS = 60 * MINUTE_MS
const DAY_MS = 24 * HOUR_MS
const CHINA_UTC_OFFSET_MINUTES = 8 * 60

const twoDigits = (value: number) => String(value).padStart(2, '0')
const joinTimeFields = (...fields: number[]) => fields.map(twoDigits).join(':')

/**
 * Returns a `Date` whose local hours and minutes show the current time in China. Server timestamps are in China time
 * without a time zone, so use this instead of `new Date()` for times that are compared with them or sent to the server.
 */
export const serverNow = () =>
  new Date(Date.now() + (CHINA_UTC_OFFSET_MINUTES + new Date().getTimezoneOffset()) * MINUTE_MS)

/** Parses a server timestamp: "2024-03-05 09:07:03" or "2024-03-05T09:07:03.000+0800". */
export function parseTimestamp(text: string): Date {
  // Some browsers can't parse dates with dashes.
  return new Date(text.slice(0, 19).replace('T', ' ').replace(/-/g, '/'))
}

/** "2024-03-05" */
export const formatDate = (date: Date) =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-')
/** "2024-03-05 09:07:03" */
export const formatTimestamp = (date: Date) =>
  `${formatDate(date)} ${joinTimeFields(date.getHours(), date.getMinutes(), date.getSeconds())}`
/** "2024年3月5日9时7分3秒" */
export const formatChineseTimestamp = (date: Date) =>
  `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日` +
  `${date.getHours()}时${date.getMinutes()}分${date.getSeconds()}秒`

/** Today in China, as "2024-03-05". */
export const today = () => formatDate(serverNow())
/** The current minute in China, as "2024-03-05 09:07". */
export const currentMinute = () => formatTimestamp(serverNow()).slice(0, -3)

/** Returns the date part of "2024-03-05 09:07:03". */
export const extractDate = (text = '') => text.split(' ')[0]!
/** Returns the hour and minute of "2024-03-05 09:07:03": "09:07". */
export const extractTime = (text = '') => / (\d+:\d+)/.exec(text)?.[1] ?? ''

/** Returns the month before that of a date: "2024-02" for "2024-03-05". */
export function monthBefore(date: string): string {
  const [year = NaN, month = NaN] = date.split('-').map(Number)
  return month === 1 ? `${year - 1}-12` : `${year}-${twoDigits(month - 1)}`
}

const ageUnits = [
  { lengthMs: 30 * DAY_MS, text: '月前' },
  { lengthMs: 7 * DAY_MS, text: '周前' },
  { lengthMs: DAY_MS, text: '天前' },
  { lengthMs: HOUR_MS, text: '小时前' },
  { lengthMs: MINUTE_MS, text: '分钟前' },
]

/** Returns how long ago a time in milliseconds since 1970 was, e.g. "3天前"; undefined if it is in the future. */
export function howLongAgo(timeMs: number, now = new Date()): string | undefined {
  const elapsedMs = now.getTime() - timeMs
  if (elapsedMs < 0) return undefined
  const unit = ageUnits.find(({ lengthMs }) => elapsedMs >= lengthMs)
  return unit ? `${Math.floor(elapsedMs / unit.lengthMs)}${unit.text}` : '刚刚'
}

/** Formats a countdown in seconds as "01天01:01:01". */
export function formatDayTimes(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  return `${twoDigits(Math.floor(hours / 24))}天${joinTimeFields(hours % 24, Math.floor(seconds / 60) % 60, Math.floor(seconds % 60))}`
}

/** Formats seconds as "25:00:59"; hours may exceed 24. */
export const formatTimes = (seconds: number) =>
  joinTimeFields(Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.floor(seconds % 60))

/** Formats the length of a video in seconds as "01:15"; minutes may exceed 60. */
export const formatDuration = (seconds = 0) => joinTimeFields(Math.floor(seconds / 60), Math.floor(seconds % 60))
/** Formats a playback position in seconds as "01:15", from one hour on as "01:15:00". */
export const formatPosition = (seconds: number) => (seconds < 3600 ? formatDuration(seconds) : formatTimes(seconds))
