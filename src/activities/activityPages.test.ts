import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '@/kit/phone/services'
import { msg, toast } from '@/kit/toasts'
import { activePage, goBack, openPage, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import {
  activity_detail,
  activity_list,
  activity_remind,
  code_params,
  config_get,
  product_detail,
  purchase_buy,
  visitor_login,
} from '@/types/endpoints'
import { NO_ACTIVITY } from '@/types/activities'
import { encodeScene } from '../../server/operator/programCodeRoutes'
import { connect, openApp, openAppWith, signInUser } from '../../tests/support/app'
import { testMiniProgram } from '../../tests/support/miniProgram'
import { countdownTo, countdownToMidnight, timeLeftText } from './countdown'
import { hasStarted, withCountdowns } from './timing'

const FLASH_SALE_PAGE = 'activity/seckillDetails/seckillDetails'
const NEW_CUSTOMER_PAGE = 'activity/newbornDetails/newbornDetails'
const GROUP_PURCHASE_PAGE = 'product/groupDetail/groupDetail'
const UPCOMING_SALE = { acid: 203, id: 51 }
/** Mobile number of a user without any orders. */
const NEWCOMER = '13911112222'
/** Text of the last toast, until the test shows another one. */
const NO_TOAST = '–'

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
  msg(NO_TOAST)
})
afterEach(() => vi.useRealTimers())

test.each([
  ['2026-03-09 20:00:00', '2026-03-09 19:58:58', '00天00:01:01'],
  ['2026-06-18 00:00:01', '2026-03-10 00:00:00', '100天00:00:00'],
  ['2026-03-09 20:00:00', '2026-03-09 20:00:00', undefined],
])('the countdown to %s, one second after a response with server time %s, shows %s', (target, nowTime, text) => {
  const countdown = countdownTo(target, nowTime)
  vi.setSystemTime(Date.now() + 1000)
  expect(timeLeftText(countdown)).toBe(text)
})

test.each([
  ['2026-01-30 23:59:30', '00天00:00:29'],
  ['2026-01-31 00:00:00', '00天23:59:59'],
])('at %s, the countdown to 23:59:59 shows %s', (now, text) => {
  vi.setSystemTime(new Date(now))
  expect(timeLeftText(countdownToMidnight())).toBe(text)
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

const SKU_ROW = '已选'
const BUY_BUTTON = '立即购买'
const CART_BUTTON = '加入购物车'
interface PurchaseCase {
  activity: string
  path: string
  query: Query
  mobile?: string
  button: string
  /** No toast if absent. */
  message?: string
  opensSheet?: boolean
}
test.each<PurchaseCase>([
  {
    activity: "flash sale that hasn't started",
    path: FLASH_SALE_PAGE,
    query: UPCOMING_SALE,
    button: SKU_ROW,
    message: '活动还未开始',
  },
  {
    activity: 'sold-out flash sale',
    path: FLASH_SALE_PAGE,
    query: { acid: 205, id: 1 },
    button: BUY_BUTTON,
    message: '活动产品已售罄',
  },
  {
    activity: 'flash sale that has ended',
    path: FLASH_SALE_PAGE,
    query: { acid: 207, id: 10 },
    button: BUY_BUTTON,
    message: '活动已结束',
  },
  {
    activity: 'new-customer price for an existing customer',
    path: NEW_CUSTOMER_PAGE,
    query: { acid: 402, id: 5 },
    button: CART_BUTTON,
    message: '您不是新用户',
  },
  {
    activity: 'new-customer price for a new customer',
    path: NEW_CUSTOMER_PAGE,
    query: { acid: 402, id: 5 },
    mobile: NEWCOMER,
    button: BUY_BUTTON,
    opensSheet: true,
  },
  {
    activity: 'group purchase that has ended',
    path: GROUP_PURCHASE_PAGE,
    query: { acid: 107, id: 3 },
    button: CART_BUTTON,
    message: '活动已结束',
  },
  {
    activity: 'sold-out group purchase',
    path: GROUP_PURCHASE_PAGE,
    query: { acid: 106, id: 8 },
    button: BUY_BUTTON,
    // The sheet opens and shows this toast itself.
    message: '库存不足',
    opensSheet: true,
  },
])(
  "a tap on a purchase button opens the product sheet, or a toast shows why the user can't buy: $activity",
  async ({ path, query, mobile = '13800000001', button, message = NO_TOAST, opensSheet = false }) => {
    const page = await open(path, query, mobile)
    await page.press(new RegExp(`^${button}`))
    expect(toast.value?.message).toBe(message)
    expect(page.app.find('.sheet .amount').exists()).toBe(opensSheet)
    expect(page.requestsTo(purchase_buy)).toEqual([])
  },
)

test("the product sheet limits the quantity to the activity's maximum per user", async () => {
  const page = await open(FLASH_SALE_PAGE, { acid: 201, id: 6 }, NEWCOMER)
  await page.press(/^立即购买/)
  for (let pieces = 1; pieces <= 2; pieces++) await page.press('增加')
  expect(toast.value?.message).toBe('非常的抱歉，本产品最多可购买2')
})

test("shows that a deleted activity doesn't exist, but keeps showing one that is deleted while its page is open", async () => {
  const deleted = await openApp(FLASH_SALE_PAGE, { acid: 999, id: 51 })
  expect([deleted.readText(), deleted.requestsTo(product_detail)]).toEqual([expect.stringContaining('活动不存在'), []])
  const page = await open(FLASH_SALE_PAGE, UPCOMING_SALE)
  page.network.responses[activity_detail] = String(NO_ACTIVITY)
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

test('a flash sale opened by a program code can be loaded again if the request for the code failed', async () => {
  const connection = connect()
  connection.network.responses[code_params] = new Response('', { status: 502 })
  const page = await openAppWith(connection, FLASH_SALE_PAGE, { scene: encodeScene(9, '51_203') })
  delete connection.network.responses[code_params]
  await page.press('重试')
  expect(page.readText()).toContain('南窗十周年纪念T恤')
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
  const referrerId = '301'
  setStorage('pidCode', referrerId)
  const page = await openAppWith(connection, FLASH_SALE_PAGE, { ...UPCOMING_SALE, isShare: true })
  expect([getStorage('pidCode'), page.readText()]).toEqual([referrerId, expect.stringContaining('授权登录')])
})

test('in the mini program, a shared link tells the server who has invited a visitor to which store', async () => {
  const connection = connect()
  phone.miniProgram = testMiniProgram
  await openAppWith(connection, FLASH_SALE_PAGE, {
    ...UPCOMING_SALE,
    isShare: true,
    userId: 301,
    shopId: 12,
  })
  delete phone.miniProgram
  expect(connection.requestsTo(visitor_login)[0]?.fields).toEqual({ code: 'code-7', parentId: '301', merchantId: '12' })
})

test('flash sales in the list open in the store that the user has chosen on the page of one of them', async () => {
  const connection = connect()
  connection.network.responses[config_get] = { Many_Store: 1 }
  const page = await openAppWith(connection, 'activity/seckill/seckill')
  await page.press('Kitchen Radio')
  await page.press(/^提货门店/)
  await page.press('外滩唱片行')
  goBack()
  await page.rendered()
  await page.press('Kitchen Radio')
  expect(activePage.value!.query.merchantId).toBe('2')
})

test('reloads the list of flash sales once when one of them starts', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.setSystemTime(noon)
  const page = await open('activity/seckill/seckill', {})
  const listRequestCount = () => page.requestsTo(activity_list).length
  const countBeforeStart = listRequestCount()
  expect(page.readText()).toContain('预约')
  // The next flash sale starts two minutes after the server.
  await vi.advanceTimersByTimeAsync(121_000)
  await page.rendered()
  expect(listRequestCount()).toBe(countBeforeStart + 1)
  await vi.advanceTimersByTimeAsync(5000)
  expect(listRequestCount()).toBe(countBeforeStart + 1)
})
