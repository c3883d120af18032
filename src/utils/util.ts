/**
 * Small functions of every kind, for whoever knows them by these names. The app itself imports those for dates, texts and
 * the phone from files of their own, where some are called differently.
 */
import { phone } from '@/kit/phone/services'
import type { Id } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'
import { mayWriteToAlbum } from './device'
import { splitText } from './texts'
import { clockIn, dateIn, dateInWords, dateText, monthBefore, thisMinute, timeText, today } from './dates'

export * from './dates'
export { howLongAgo as getDateDiff } from './dates'
export {
  checkAndroidAppPermission,
  isIosSys,
  isPass,
  PermissionPurpose,
  saveImage,
  saveImageToPhotosAlbum,
} from './device'
export { formatNumbers, isIdCard, isLegalName, isMobile, maskedIdCard as styleHintText, removeHtml } from './texts'

/** `t1` is "2024/03/05 09:07:03", `t2` is "2024-03-05". */
export const formatTime = (date: Date) => ({ t1: timeText(date).replace(/-/g, '/'), t2: dateText(date) })
/** "2024年3月5日9时7分3秒" */
export const fomatTime = (value: Date | number | string) => dateInWords(new Date(value))
/** A moment in Unix seconds as "2024-03-05 09:07:03". */
export const transTime = (seconds: number | string) => timeText(new Date(Number(seconds) * 1000))
/** Now, as "2024-03-05 09:07" or its date alone. */
export const getCurrentDateTiem = (dateOnly = false) => (dateOnly ? today() : thisMinute())
/** The date of a text such as "2024-03-05 09:07:03", or its hour and minute, both as they stand there. */
export const captureTime = (text?: string, timeOnly = false) => (timeOnly ? clockIn(text) : dateIn(text))
/** The month of a date "2024-03-05" and the one before it. */
export const getPreMonth = (date: string) => ({ t1: date.split('-', 2).join('-'), t2: monthBefore(date) })
/** Whether a moment is still to come. */
export const dateDiff = (value: Date | number | string) => Date.now() <= new Date(value).getTime()

/** The parts of a comma-separated text; false for an empty one. */
export const splitLabel = (text?: string) => (text ? splitText(text) : false)
/** "a=1&b=2&b=3", with the values as they are. Page addresses are built by `openPage`, which encodes them. */
export const convertUrlObj = (values: Record<string, unknown>) =>
  Object.entries(values)
    .flatMap(([name, value]) => [value].flat().map((it) => `${name}=${it}`))
    .join('&')
/** Two decimals, as for money. */
export const toDecimal = (value: number) => (Math.round(value * 100) / 100).toFixed(2)

export const isAndroidSys = () => phone.platform() === 'android'
export const isAuthWritePhotosAlbum = (then: (granted: boolean) => void) => void mayWriteToAlbum().then(then)

/** Runs a function at most once in an interval; calls in between are dropped, not delayed. */
export function throttle<This, Args extends unknown[]>(run: (this: This, ...args: Args) => unknown, interval = 1500) {
  let last = -Infinity
  return function (this: This, ...args: Args): void {
    // Not the time of day: setting the phone's clock back would block the button.
    const now = performance.now()
    if (now - last <= interval) return
    last = now
    run.apply(this, args)
  }
}

export const isArray = Array.isArray
export const isObject = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]'

/** Whether two values are the same all the way down. */
export function equalsObj(one: unknown, other: unknown): boolean {
  if (isArray(one) && isArray(other))
    return one.length === other.length && one.every((it, at) => equalsObj(it, other[at]))
  if (!isObject(one) || !isObject(other)) return one === other
  const keys = Object.keys(one)
  return (
    keys.length === Object.keys(other).length && keys.every((key) => key in other && equalsObj(one[key], other[key]))
  )
}

/** The names of the dictionary items with an id, or with any of several. */
export function compareArr(items: DictEntry[], id: Id | Id[]): string[] {
  const wanted = [id].flat().map(String)
  return items.filter((it) => wanted.includes(String(it.id))).map((it) => it.dictName)
}
