/**
 * Facade for various small functions, for external callers. Code of the app imports them from utils/dates, utils/texts
 * and utils/device, where some have other names.
 */
import { phone } from '@/kit/phone/services'
import type { Id } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'
import { requestAlbumPermission } from './device'
import { splitText } from './texts'
import {
  extractTime,
  extractDate,
  formatChineseTimestamp,
  formatDate,
  monthBefore,
  currentMinute,
  formatTimestamp,
  today,
} from './dates'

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
export { formatNumbers, isIdCard, isLegalName, isMobile, maskIdCard as styleHintText, removeHtml } from './texts'

/** `t1` is "2024/03/05 09:07:03", `t2` is "2024-03-05". */
export const formatTime = (date: Date) => ({ t1: formatTimestamp(date).replace(/-/g, '/'), t2: formatDate(date) })
/** "2024年3月5日9时7分3秒" */
export const fomatTime = (value: Date | number | string) => formatChineseTimestamp(new Date(value))
/** Formats Unix seconds as "2024-03-05 09:07:03". */
export const transTime = (seconds: number | string) => formatTimestamp(new Date(Number(seconds) * 1000))
/** Returns the current time in China as "2024-03-05 09:07", or only its date. */
export const getCurrentDateTiem = (dateOnly = false) => (dateOnly ? today() : currentMinute())
/** Returns "2024-03-05" for "2024-03-05 09:07:03", or "09:07" with `timeOnly`. */
export const captureTime = (text?: string, timeOnly = false) => (timeOnly ? extractTime(text) : extractDate(text))
/** Returns the month of a date such as "2024-03-05" (`t1`) and the month before (`t2`). */
export const getPreMonth = (date: string) => ({ t1: date.split('-', 2).join('-'), t2: monthBefore(date) })
/** Whether a time is now or in the future; true for text that is not a date. */
export const dateDiff = (value: Date | number | string) => !(Date.now() > new Date(value).getTime())

/** Splits a comma-separated text; false if it is empty. */
export const splitLabel = (text?: string) => (text ? splitText(text) : false)
/** Returns a query such as "a=1&b=2&b=3". Doesn't encode the values: for page URLs, use `openPage`, which does. */
export const convertUrlObj = (values: Record<string, unknown>) =>
  Object.entries(values)
    .flatMap(([name, value]) => [value].flat().map((it) => `${name}=${it}`))
    .join('&')
/** Formats a number with two decimals: "2.50". */
export const toDecimal = (value: number) => (Math.round(value * 100) / 100).toFixed(2)

export const isAndroidSys = () => phone.platform() === 'android'
/** Requests access to the album and calls back with whether the user has granted it. */
export const isAuthWritePhotosAlbum = (onAnswer: (isGranted: boolean) => void) =>
  void requestAlbumPermission().then(onAnswer)

/** Limits a function to one call per interval; further calls are dropped, not delayed. */
export function throttle<This, Args extends unknown[]>(run: (this: This, ...args: Args) => unknown, intervalMs = 1500) {
  let lastCallTime = -Infinity
  return function (this: This, ...args: Args): void {
    // Not `Date.now()`: if the user set the clock back, all calls would be dropped until it reached the old time again.
    const now = performance.now()
    if (now - lastCallTime <= intervalMs) return
    lastCallTime = now
    run.apply(this, args)
  }
}

export const isArray = Array.isArray
export const isObject = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]'

/** Whether two values are equal, including the elements of arrays and the fields of objects. */
export function equalsObj(one: unknown, other: unknown): boolean {
  if (isArray(one) && isArray(other))
    return one.length === other.length && one.every((it, index) => equalsObj(it, other[index]))
  if (!isObject(one) || !isObject(other)) return one === other
  const keys = Object.keys(one)
  return (
    keys.length === Object.keys(other).length && keys.every((key) => key in other && equalsObj(one[key], other[key]))
  )
}

/** Returns the names of the dictionary items with the given id or ids. */
export function compareArr(items: DictEntry[], idOrIds: Id | Id[]): string[] {
  const ids = [idOrIds].flat().map(String)
  return items.filter((it) => ids.includes(String(it.id))).map((it) => it.dictName)
}
