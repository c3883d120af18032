import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { removeStorage } from '@/kit/storage'
import { storeConfig } from './config'
import { excludeSpecial, joinAddress } from './texts'
import * as util from './util'

const SECOND_MS = 1000
const DAY_MS = 86_400 * SECOND_MS

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 3) }))
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

describe('date functions', () => {
  test('format and parse dates', () => {
    const now = new Date()
    expect(util.formatTime(now)).toEqual({ t1: '2024/03/05 09:07:03', t2: '2024-03-05' })
    expect(util.transTime(String(now.getTime() / SECOND_MS))).toBe('2024-03-05 09:07:03')
    expect(util.fomatTime(now)).toBe('2024年3月5日9时7分3秒')
    expect([util.getCurrentDateTiem(), util.getCurrentDateTiem(true)]).toEqual(['2024-03-05 09:07', '2024-03-05'])
    expect(util.parseTimestamp('2024-03-05 09:07:03')).toEqual(now)
  })

  test('extract the date or the time from a server timestamp', () => {
    const timestamp = '2024-03-05 18:07:03'
    expect([util.captureTime(timestamp), util.captureTime(timestamp, true)]).toEqual(['2024-03-05', '18:07'])
  })

  test.each([
    ['2024-01-31', '2024-01', '2023-12'],
    ['2024-11-02', '2024-11', '2024-10'],
    ['2024-10-02', '2024-10', '2024-09'],
  ])('return the month of %s and the month before', (date, month, previousMonth) =>
    expect(util.getPreMonth(date)).toEqual({ t1: month, t2: previousMonth }),
  )

  test.each([
    // A time in the future.
    [-SECOND_MS, undefined],
    [59 * SECOND_MS, '刚刚'],
    [60 * SECOND_MS, '1分钟前'],
    [7 * DAY_MS - 3600 * SECOND_MS, '6天前'],
    [7 * DAY_MS, '1周前'],
    [29 * DAY_MS, '4周前'],
    [30 * DAY_MS, '1月前'],
    [400 * DAY_MS, '13月前'],
  ])('describe a time %i ms ago as %s', (elapsedMs, text) =>
    expect(util.getDateDiff(Date.now() - elapsedMs)).toBe(text),
  )

  test('detect whether a time is now or in the future', () => {
    const now = Date.now()
    expect([now - 1, now, now + 1, '待定'].map(util.dateDiff)).toEqual([false, true, true, true])
  })

  test.each([
    [59, '00天00:00:59', '00:00:59'],
    [86_400 + 3661, '01天01:01:01', '25:01:01'],
    [8_640_000, '100天00:00:00', '2400:00:00'],
  ])('format a countdown of %i seconds with and without days', (seconds, withDays, hoursOnly) => {
    expect([util.formatDayTimes(seconds), util.formatTimes(seconds)]).toEqual([withDays, hoursOnly])
  })

  test('format the length of a video in minutes and seconds', () => {
    expect([undefined, 75.4, 6000].map((seconds) => util.formatDuration(seconds))).toEqual(['00:00', '01:15', '100:00'])
  })
})

describe('text functions', () => {
  test.each([
    [98, 98],
    [99, '99+'],
    [998, '99+'],
    [999, '999+'],
    [9999, '999+'],
    [10_000, '1w+'],
    [123_456, '12w+'],
  ])('shorten the count %i to %s', (count, text) => expect(util.formatNumbers(count)).toBe(text))

  test.each([
    ['110101199003071234', '110101********1234'],
    ['11010119900307123X', '110101********123X'],
    ['110101900307123', '110101900307123'],
    ['护照 E12345678', '护照 E12345678'],
    ['', ''],
  ])('mask the date of birth only in 18-digit identity-card numbers: %j', (text, maskedText) =>
    expect(util.styleHintText(text)).toBe(maskedText),
  )

  test.each([
    ['13800000001', true],
    ['12800000001', false],
    ['1380000000', false],
    ['138000000011', false],
    ['1380000000a', false],
  ])('detect whether %s is a mobile number: %s', (text, isValid) => expect(util.isMobile(text)).toBe(isValid))

  test('remove tags and spaces from HTML', () => {
    expect(util.removeHtml('<p>a b</p><br/>c&NBSP;d')).toBe('abcd')
  })

  test('remove spaces and punctuation from a name, but keep the title marks 《》', () => {
    expect(excludeSpecial('林 夏（Summer-Lin）！\t"100%"，《夜》')).toBe('林夏SummerLin100《夜》')
    expect(excludeSpecial(undefined)).toBeUndefined()
  })

  test.each([
    [['上海市 上海市 静安区 ', '示例路 8 号'], '上海市 静安区 示例路 8 号'],
    [['吉林省吉林市船营区', undefined], '吉林省吉林市船营区'],
  ])('join the address %j without repeating a municipality such as 上海市', (parts, text) =>
    expect(joinAddress(...parts)).toBe(text),
  )

  test('split a comma-separated text, and return false for an empty one', () => {
    expect([util.splitLabel('a,b'), util.splitLabel('')]).toEqual([['a', 'b'], false])
  })

  test('repeat the name of a query parameter for each of its values', () => {
    expect(util.convertUrlObj({ a: 1, b: [2, 3] })).toBe('a=1&b=2&b=3')
  })

  test('format numbers with two decimals', () => {
    expect([3, 2.5, 2.346].map(util.toDecimal)).toEqual(['3.00', '2.50', '2.35'])
  })
})

test.each([
  [{ a: [1, { b: 2 }] }, { a: [1, { b: 2 }] }, true],
  [{ a: 1 }, { a: 1, b: undefined }, false],
  [{ a: undefined }, { b: undefined }, false],
  [[1, 2], [2, 1], false],
  [[], {}, false],
  [null, {}, false],
])('compares %o with %o: %s', (one, other, isEqual) => expect(util.equalsObj(one, other)).toBe(isEqual))

test('a throttled function drops calls until more than 1500 ms have passed', () => {
  const callTimes: number[] = []
  const startTime = Date.now()
  const run = util.throttle(() => callTimes.push(Date.now() - startTime))
  for (const pauseMs of [0, 1000, 500, 1]) {
    vi.advanceTimersByTime(pauseMs)
    run()
  }
  expect(callTimes).toEqual([0, 1501])
})

describe('device functions', () => {
  test.each([
    ['are hidden on iOS before the approval', 'ios', undefined, false],
    ['are shown on iOS after the approval', 'ios', '1', true],
    ['are always shown on Android', 'android', undefined, true],
  ] as const)("features that need the app store's approval %s", (_, platform, iosPassed, isShown) => {
    vi.spyOn(phone, 'platform').mockReturnValue(platform)
    if (iosPassed) storeConfig({ iosPassed })
    else removeStorage('configRes')
    expect(util.isPass()).toBe(isShown)
  })

  test.each([
    ['saves a picture when the user grants the permission', 'android', 1, true, false],
    ["doesn't save a picture when the user denies the permission", 'android', 0, false, false],
    ['opens the system settings when the permission is permanently denied', 'android', -1, false, true],
    ['saves a picture without requesting a permission on iOS', 'ios', 0, true, false],
  ] as const)('saveImage %s', async (_, platform, permission, isSaved, opensSettings) => {
    vi.spyOn(phone, 'platform').mockReturnValue(platform)
    vi.spyOn(phone, 'requestPermission').mockResolvedValue(permission)
    const savePicture = vi.spyOn(phone, 'savePicture').mockResolvedValue(true)
    const openPermissionSettings = vi.spyOn(phone, 'openPermissionSettings').mockReturnValue()
    await util.saveImage('blob:poster')
    expect(savePicture).toHaveBeenCalledTimes(isSaved ? 1 : 0)
    expect(openPermissionSettings).toHaveBeenCalledTimes(opensSettings ? 1 : 0)
    expect(toast.value?.message).toBe(isSaved ? '图片保存成功' : undefined)
  })
})
