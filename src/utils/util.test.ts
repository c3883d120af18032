import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { toast } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import { removeStorage } from '@/kit/storage'
import { storeConfig } from './config'
import { excludeSpecial, joinAddress } from './texts'
import * as util from './util'

const SECOND = 1000
const DAY = 86_400 * SECOND

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 3) }))
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

describe('date utilities', () => {
  test('format a date in each format that the pages use', () => {
    const now = new Date()
    expect(util.formatTime(now)).toEqual({ t1: '2024/03/05 09:07:03', t2: '2024-03-05' })
    expect(util.transTime(String(now.getTime() / SECOND))).toBe('2024-03-05 09:07:03')
    expect(util.fomatTime(now)).toBe('2024年3月5日9时7分3秒')
    expect([util.getCurrentDateTiem(), util.getCurrentDateTiem(true)]).toEqual(['2024-03-05 09:07', '2024-03-05'])
    expect(util.parseTimestamp('2024-03-05 09:07:03')).toEqual(now)
  })

  test('extract the date or the time from a server timestamp', () => {
    const text = '2024-03-05 18:07:03'
    expect([util.captureTime(text), util.captureTime(text, true)]).toEqual(['2024-03-05', '18:07'])
  })

  test.each([
    ['2024-01-31', '2024-01', '2023-12'],
    ['2024-11-02', '2024-11', '2024-10'],
    ['2024-10-02', '2024-10', '2024-09'],
  ])('return the month of %s and the month before', (text, t1, t2) =>
    expect(util.getPreMonth(text)).toEqual({ t1, t2 }),
  )

  test.each([
    [-SECOND, undefined],
    [59 * SECOND, '刚刚'],
    [60 * SECOND, '1分钟前'],
    [7 * DAY - 3600 * SECOND, '6天前'],
    [7 * DAY, '1周前'],
    [29 * DAY, '4周前'],
    [30 * DAY, '1月前'],
    [400 * DAY, '13月前'],
  ])('format a time %i ms ago relative to now', (elapsed, text) =>
    expect(util.getDateDiff(Date.now() - elapsed)).toBe(text),
  )

  test('detect whether a time has passed', () => {
    expect([-1, 0, 1].map((offset) => util.dateDiff(Date.now() + offset))).toEqual([false, true, true])
  })

  test.each([
    [59, '00天00:00:59', '00:00:59'],
    [86_400 + 3661, '01天01:01:01', '25:01:01'],
    [8_640_000, '100天00:00:00', '2400:00:00'],
  ])('format a countdown of %i seconds with and without days', (seconds, withDays, hoursOnly) => {
    expect([util.formatDayTimes(seconds), util.formatTimes(seconds)]).toEqual([withDays, hoursOnly])
  })

  test('format the length of a video', () => {
    expect([undefined, 75.4, 6000].map(util.formatDuration)).toEqual(['00:00', '01:15', '100:00'])
  })
})

describe('text utilities', () => {
  test.each([
    [98, 98],
    [99, '99+'],
    [998, '99+'],
    [999, '999+'],
    [9999, '999+'],
    [10_000, '1w+'],
    [123_456, '12w+'],
  ])('shorten a count of %i', (count, text) => expect(util.formatNumbers(count)).toBe(text))

  test.each([
    ['110101199003071234', '110101********1234'],
    ['11010119900307123X', '110101********123X'],
    ['110101900307123', '110101900307123'],
    ['护照 E12345678', '护照 E12345678'],
    ['', ''],
  ])('mask only 18-digit identity numbers: %j', (text, masked) => expect(util.styleHintText(text)).toBe(masked))

  test.each([
    ['13800000001', true],
    ['12800000001', false],
    ['1380000000', false],
    ['138000000011', false],
    ['1380000000a', false],
  ])('accept %s as a mobile number: %s', (text, isValid) => expect(util.isMobile(text)).toBe(isValid))

  test('remove tags, whitespace and punctuation', () => {
    expect(util.removeHtml('<p>a b</p><br/>c&NBSP;d')).toBe('abcd')
    expect(excludeSpecial('林 夏（Summer-Lin）！\t"100%"，《夜》')).toBe('林夏SummerLin100《夜》')
    expect(excludeSpecial(undefined)).toBeUndefined()
  })

  test.each([
    [['上海市 上海市 静安区 ', '示例路 8 号'], '上海市 静安区 示例路 8 号'],
    [['吉林省吉林市船营区', undefined], '吉林省吉林市船营区'],
  ])('join the address %j without repeating the city', (parts, text) => expect(joinAddress(...parts)).toBe(text))

  test('split labels, build query strings and format decimals', () => {
    expect([util.splitLabel('a,b'), util.splitLabel('')]).toEqual([['a', 'b'], false])
    expect(util.convertUrlObj({ a: 1, b: [2, 3] })).toBe('a=1&b=2&b=3')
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
])('%j equals %j: %s', (one, other, isEqual) => expect(util.equalsObj(one, other)).toBe(isEqual))

test('a throttled function drops calls until more than its interval has passed', () => {
  const callTimes: number[] = []
  const start = Date.now()
  const run = util.throttle(() => callTimes.push(Date.now() - start))
  for (const wait of [0, 1000, 500, 1]) {
    vi.advanceTimersByTime(wait)
    run()
  }
  expect(callTimes).toEqual([0, 1501])
})

describe('phone utilities', () => {
  test.each([
    ['ios', undefined, false],
    ['ios', '1', true],
    ['android', undefined, true],
  ] as const)(
    'decide whether features that need approval are shown on %s with approval %s',
    (platform, iosPassed, isShown) => {
      vi.spyOn(phone, 'platform').mockReturnValue(platform)
      if (iosPassed) storeConfig({ iosPassed })
      else removeStorage('configRes')
      expect(util.isPass()).toBe(isShown)
    },
  )

  test.each([
    ['granted', 'android', 1, true, false],
    ['refused', 'android', 0, false, false],
    ['permanently refused', 'android', -1, false, true],
    ['not needed', 'ios', 0, true, false],
  ] as const)('save a picture only with permission: %s', async (_, platform, permission, isSaved, opensSettings) => {
    vi.spyOn(phone, 'platform').mockReturnValue(platform)
    vi.spyOn(phone, 'requestPermission').mockResolvedValue(permission)
    const savePicture = vi.spyOn(phone, 'savePicture').mockResolvedValue(true)
    const openPermissionSettings = vi.spyOn(phone, 'openPermissionSettings').mockReturnValue()
    await util.saveImage('blob:poster')
    expect([savePicture.mock.calls.length > 0, openPermissionSettings.mock.calls.length > 0]).toEqual([
      isSaved,
      opensSettings,
    ])
    expect(toast.value?.message).toBe(isSaved ? '图片保存成功' : undefined)
  })
})
