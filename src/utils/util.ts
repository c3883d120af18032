/**
 * Small functions of every kind. Those for dates, texts and the phone have files of their own, from which the app imports
 * them; the lists below pass them on.
 */
import type { Id } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'

export * from './dates'
export {
  checkAndroidAppPermission,
  isAndroidSys,
  isAuthWritePhotosAlbum,
  isIosSys,
  isPass,
  PermissionPurpose,
  saveImage,
  saveImageToPhotosAlbum,
} from './device'
export {
  convertUrlObj,
  formatNumbers,
  isIdCard,
  isLegalName,
  isMobile,
  removeHtml,
  splitLabel,
  styleHintText,
  toDecimal,
} from './texts'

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
