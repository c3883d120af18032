import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack } from '@/kit/pages'
import { ViewerRole } from '@/types/activityRecords'
import { ActivityType } from '@/types/cart'
import { activity_participation, activity_record_save, bargain_detail, bargains_own } from '@/types/endpoints'
import { Accounts } from '../../../server/users/accounts'
import { connect, openApp, openAppWith, signInUser } from '../../../tests/support/app'
import { callServer } from '../../../tests/support/server'
import { isAtLowestPrice, centsAboveLowestPrice, bargainProgress } from './lowestPrice'

/** Mobile number of a user without bargains or teams. */
const USER = '13911112222'
const BARGAIN_ACTIVITY_PAGE = 'activity/bargain/detail/detail'
const BARGAIN_PAGE = 'activity/bargain/kjDetail/kjDetail'
const TEAM_ACTIVITY_PAGE = 'activity/group/detail/detail'

test.each([
  [99, 64.04, 34.96, 100, true],
  [99, 64.04, 34.95, 100, false],
  [100, 50, 12.5, 25, false],
  [50, 50, 0, 100, true],
])(
  'a bargain from %s to %s yuan, cut by %s yuan, shows %s percent progress and has reached its lowest price: %s',
  (orPrice, money, bargainingMoney, percent, isLowest) => {
    const bargain = { bargainingMoney, acProduc: { orPrice, money } } as never
    expect([bargainProgress(bargain), isAtLowestPrice(bargain)]).toEqual([percent, isLowest])
  },
)

test.each([
  [0, 0],
  [12.5, 1250],
  // Nothing has been cut yet.
  [undefined, 3496],
  [-1, 3496],
])('a listed bargain whose `bargainingAmount` is %s is %s cents above its lowest price', (bargainingAmount, cents) => {
  expect(centsAboveLowestPrice({ bargainingAmount }, { orPrice: 99, money: 64.04 })).toBe(cents)
})

async function open(path: string, query: Record<string, string | number>) {
  const connection = connect()
  signInUser(USER, { id: new Accounts().findOrCreateByMobile(USER).id })
  return { ...connection, ...(await openAppWith(connection, path, query)) }
}

test.each([true, false])(
  'on double taps, starts only one bargain and cuts its price only once; response dropped: %s',
  async (isResponseDropped) => {
    const page = await open(BARGAIN_ACTIVITY_PAGE, { acid: 501, id: 6 })
    if (isResponseDropped) page.network.droppedPath = activity_record_save
    void page.tap('发起砍价')
    await page.press('发起砍价')
    expect(activePage.value?.route).toBe(BARGAIN_PAGE)
    expect(await callServer('POST', bargains_own, { state: 0, type: ActivityType.bargain })).toHaveLength(1)

    void page.tap('立即砍价')
    await page.press('立即砍价')
    const { bargainingMoney } = await callServer('GET', bargain_detail, { id: activePage.value?.query.id })
    expect(document.body.textContent).toContain(`您砍了${Number(bargainingMoney).toFixed(2)}元`)
    // One request starts the bargain, the other one cuts its price.
    expect(page.requestsTo(activity_record_save)).toHaveLength(2)
  },
)

test('users can cut the price of their own bargain even if the server sends `ViewerRole` as a string', async () => {
  const connection = connect()
  signInUser(USER)
  // A sample bargain; the changed response says that the signed-in user has started it.
  const id = 5
  const detail = await callServer('GET', bargain_detail, { id })
  connection.network.responses[bargain_detail] = { ...detail, whether: String(ViewerRole.starter) }
  const { readText } = await openAppWith(connection, BARGAIN_PAGE, { id })
  expect(readText()).toContain('立即砍价')
})

test("doesn't start a bargain while it is unknown whether the user already has one", async () => {
  const page = await open(BARGAIN_ACTIVITY_PAGE, { acid: 501, id: 6 })
  page.network.responses[activity_participation] = new Response('', { status: 502 })
  await page.press('发起砍价')
  expect([toast.value?.message, page.requestsTo(activity_record_save)]).toEqual(['网络异常，请稍后重试', []])
})

test.each([true, false])('on a double tap, starts only one team; response dropped: %s', async (isResponseDropped) => {
  const page = await open(TEAM_ACTIVITY_PAGE, { acid: 301, id: 6, merchantId: 1, shopId: 12 })
  if (isResponseDropped) page.network.droppedPath = activity_record_save
  void page.tap(/发起拼团/)
  await page.press(/发起拼团/)
  // The owner of the small shop earns from orders with this parameter.
  expect(activePage.value).toMatchObject({ route: 'product/subOrder/subOrder', query: { shopId: '12' } })
  expect(page.readText()).toContain('168.00')
  expect(page.requestsTo(activity_record_save)).toHaveLength(1)
  goBack()
  await page.rendered()
  await page.press('查看拼团')
  expect(page.readText()).toContain('还差3人成团')
})

test('a team page asks visitors once to sign in, shows the team if they decline, and asks again if they join', async () => {
  const page = await openApp('activity/group/ptDetail/ptDetail', { id: 1 })
  expect(activePage.value?.route).toBe('pages/applogin/index')
  goBack()
  await page.rendered()
  expect(page.readText()).toContain('还差1人成团')
  await page.press('我要参团')
  expect(activePage.value?.route).toBe('pages/applogin/index')
})
