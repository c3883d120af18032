/** The small functions that pages of all groups use. Each kind lies in a file of its own. */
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
export * from './values'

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
