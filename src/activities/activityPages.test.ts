import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { msg, toast } from '@/kit/toasts'
import { goBack, openPage, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { activity_detail, activity_list, activity_remind, product_detail, purchase_buy } from '@/types/endpoints'
import { connect, openApp, openAppWith, signInUser } from '../../tests/support/app'
import { countdownTo, countdownToMidnight, timeLeft } from './countdown'
import { hasStarted, withCountdowns } from './timing'

const FLASH_SALE_PAGE = 'activity/seckillDetails/seckillDetails'
const NEW_CUSTOMER_PAGE = 'activity/newbornDetails/newbornDetails'
const GROUP_PURCHASE_PAGE = 'product/groupDetail/groupDetail'
const UPCOMING_SALE = { acid: 203, id: 51 }
/** A user without any orders. */
const NEWCOMER = '13911112222'

/**
 * Some sample activities start two minutes after the server. The tests run at noon, because just before midnight these
 * activities would start on the next day and be missing in the list for today.
 */
const noon = vi.hoisted(() => {
  const time = new Date().setHours(12)
  vi.setSystemTime(time)
  return time
})
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(noon)
  msg('–')
})
afterEach(() => vi.useRealTimers())

test.each([
  ['2026-03-09 20:00:00', '2026-03-09 19:58:58', '00天00:01:01'],
  ['2026-06-18 00:00:01', '2026-03-10 00:00:00', '100天00:00:00'],
  ['2026-03-09 20:00:00', '2026-03-09 20:00:00', undefined],
])('counts down to %s, one second after a response with server time %s: %s', (target, nowTime, text) => {
  const countdown = countdownTo(target, nowTime)
  vi.setSystemTime(Date.now() + 1000)
  expect(timeLeft(countdown)).toBe(text)
})

test.each([
  ['2026-01-30 23:59:30', '00天00:00:29'],
  ['2026-01-31 00:00:00', '00天23:59:59'],
])('counts down to midnight at %s: %s', (now, left) => {
  vi.setSystemTime(new Date(now))
  expect(timeLeft(countdownToMidnight())).toBe(left)
})

test("an activity starts exactly at its start time, even if the response said that it hadn't started", () => {
  const times = { nowTime: '2026-03-09 19:59:58', startTime: '2026-03-09 20:00:00', endTime: '2026-03-10 20:00:00' }
  const activity = { ...withCountdowns(times), start: false, end: false }
  expect(hasStarted(activity)).toBe(false)
  vi.setSystemTime(Date.now() + 2000)
  expect(hasStarted(activity)).toBe(true)
})

async function open(path: string, query: Query, mobile?: string) {
  const connection = connect()
  if (mobile) signInUser(mobile)
  return { ...connection, ...(await openAppWith(connection, path, query)) }
}

test.each([
  ["flash sale that hasn't started", FLASH_SALE_PAGE, UPCOMING_SALE, '13800000001', '已选', '活动还未开始'],
  ['sold-out flash sale', FLASH_SALE_PAGE, { acid: 205, id: 1 }, '13800000001', '立即购买', '活动产品已售罄'],
  ['flash sale that has ended', FLASH_SALE_PAGE, { acid: 207, id: 10 }, '13800000001', '立即购买', '活动已结束'],
  [
    'new-customer price for an existing customer',
    NEW_CUSTOMER_PAGE,
    { acid: 402, id: 5 },
    '13800000001',
    '加入购物车',
    '您不是新用户',
  ],
  [
    'group purchase that has ended',
    GROUP_PURCHASE_PAGE,
    { acid: 107, id: 3 },
    '13800000001',
    '加入购物车',
    '活动已结束',
  ],
  ['new-customer price for a new customer', NEW_CUSTOMER_PAGE, { acid: 402, id: 5 }, NEWCOMER, '立即购买', undefined],
  [
    'sold-out group purchase, reported in the sheet',
    GROUP_PURCHASE_PAGE,
    { acid: 106, id: 8 },
    '13800000001',
    '立即购买',
    '库存不足',
  ],
])(
  "the buy button opens the product sheet or shows why the user can't buy: %s",
  async (_, path, query, mobile, button, message) => {
    const page = await open(path, query, mobile)
    await page.press(new RegExp(`^${button}`))
    expect(toast.value?.message).toBe(message ?? '–')
    expect(page.app.find('.sheet .amount').exists()).toBe(!message || message === '库存不足')
    expect(page.requestsTo(purchase_buy)).toEqual([])
  },
)

test("limits the quantity to the activity's maximum per user", async () => {
  const page = await open(FLASH_SALE_PAGE, { acid: 201, id: 6 }, NEWCOMER)
  await page.press(/^立即购买/)
  for (let pieces = 1; pieces <= 2; pieces++) await page.press('增加')
  expect(toast.value?.message).toBe('非常的抱歉，本产品最多可购买2')
})

test("shows that a deleted activity doesn't exist; an activity deleted while its page is open stays readable", async () => {
  const deleted = await openApp(FLASH_SALE_PAGE, { acid: 999, id: 51 })
  expect([deleted.readText(), deleted.requestsTo(product_detail)]).toEqual([expect.stringContaining('活动不存在'), []])
  const page = await open(FLASH_SALE_PAGE, UPCOMING_SALE)
  page.network.responses[activity_detail] = '2001'
  openPage('pages/about/about')
  await page.rendered()
  goBack()
  await page.rendered()
  expect(page.readText()).toContain('南窗十周年纪念T恤')
  expect(page.app.find('.foot .btn:disabled').text()).toBe('活动不存在')
})

test("a group purchase shows a network error while its product isn't loaded, and works after a retry", async () => {
  const connection = connect()
  connection.network.responses[product_detail] = new Response('', { status: 502 })
  const page = await openAppWith(connection, GROUP_PURCHASE_PAGE, { acid: 101, id: 4 })
  await page.press('立即购买')
  expect(toast.value?.message).toBe('网络异常，请稍后重试')
  delete connection.network.responses[product_detail]
  await page.press('加载失败，点击重试')
  await page.press('立即购买')
  expect(page.app.find('.sheet .amount').exists()).toBe(true)
})

test('sets and cancels a reminder; a failed request leaves it unchanged', async () => {
  const page = await open(FLASH_SALE_PAGE, UPCOMING_SALE, NEWCOMER)
  page.network.responses[activity_remind] = new Response('', { status: 502 })
  await page.press('预约提醒')
  expect(page.readText()).toContain('预约提醒')
  delete page.network.responses[activity_remind]
  await page.press('预约提醒')
  expect(toast.value?.message).toBe('预约成功')
  await page.press('取消提醒')
  expect([toast.value?.message, page.readText()]).toEqual(['取消预约成功', expect.stringContaining('预约提醒')])
})

test('a shared link without a user id keeps the stored referrer and asks visitors to sign in', async () => {
  const connection = connect()
  setStorage('pidCode', '301')
  const page = await openAppWith(connection, FLASH_SALE_PAGE, { ...UPCOMING_SALE, isShare: true })
  expect([getStorage('pidCode'), page.readText()]).toEqual(['301', expect.stringContaining('授权登录')])
})

test('reloads the list of flash sales once when one of them starts', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.setSystemTime(noon)
  const page = await open('activity/seckill/seckill', {})
  const listRequestCount = () => page.requestsTo(activity_list).length
  const before = listRequestCount()
  expect(page.readText()).toContain('预约')
  await vi.advanceTimersByTimeAsync(121_000)
  await page.rendered()
  expect(listRequestCount()).toBe(before + 1)
  await vi.advanceTimersByTimeAsync(5000)
  expect(listRequestCount()).toBe(before + 1)
})
