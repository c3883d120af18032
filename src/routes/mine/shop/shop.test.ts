import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, openPage, reLaunchTo, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { OrderType } from '@/types/cart'
import { config_get, small_shop_activities } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'

const ROUTE = 'mine/shop/shop'
const SHOP_QUERY = { merchantId: 1, shopId: 12 }
const EMPTY_SHOP_QUERY = { merchantId: 1, shopId: 13 }
const OWNER_MOBILE = '13800000005'
const COMMUNITY_GROUP_QUERY = { acid: 102, id: 51 }
const FLASH_SALE_QUERY = { acid: 206, id: 53 }
const CARD_LAYOUT = '2'

const openShop = async (query: Query = SHOP_QUERY) => {
  const page = await openApp(ROUTE, query)
  const listQueries = (type: OrderType) =>
    page
      .requestsTo(small_shop_activities)
      .map(({ fields }) => fields)
      .filter((it) => it.type === String(type))
  const links = () => page.app.findAll('.page:not(.covered) a.card-link').map((it) => it.attributes('href'))
  return { ...page, listQueries, links }
}

test("links each product to the page for its type of sale, with the shop's id except for community groups", async () => {
  const { listQueries, links } = await openShop()
  expect(listQueries(OrderType.flashSale)[0]).toEqual({
    page: '1',
    limit: '3',
    type: String(OrderType.flashSale),
    merchantId: '1',
    shopId: '12',
  })
  expect(listQueries(OrderType.communityGroup)[0]).toEqual({
    page: '1',
    limit: '3',
    type: String(OrderType.communityGroup),
    merchantId: '1',
    sid: '12',
  })
  expect(links()).toEqual(
    expect.arrayContaining([
      '#/activity/seckillDetails/seckillDetails?acid=201&id=6&merchantId=1&shopId=12&hideShop=false',
      '#/product/groupDetail/groupDetail?acid=101&id=4',
      '#/product/detail/detail?id=3&merchantId=1&shopId=12',
    ]),
  )
})

test.each([1, 2, 3])(
  'links team purchases and bargains to their own pages, with %i products per row',
  async (lineNumber) => {
    const connection = connect()
    const runningActivity = { start: 1, nowTime: '2026-03-09 18:00:00', endTime: '2026-03-10 18:00:00' }
    connection.network.responses = {
      [config_get]: { shop_config: JSON.stringify({ displayStyle: CARD_LAYOUT, lineNumber }) },
      [small_shop_activities]: {
        list: [{ ...runningActivity, id: 12, productId: 7, productName: '山间小站', money: 168 }],
      },
    }
    const { app, readText } = await openAppWith(connection, ROUTE, SHOP_QUERY)
    for (const route of ['group', 'bargain'])
      expect(app.find(`[href="#/activity/${route}/detail/detail?acid=12&id=7&merchantId=1&shopId=12"]`).text()).toBe(
        '山间小站',
      )
    expect(readText()).toMatch(/拼团.*￥168\.00.*砍价.*￥168\.00/s)
  },
)

test('the owner can add activity products to the shop from their product pages', async () => {
  const connection = connect()
  signInUser(OWNER_MOBILE, { listShopBase: [{ id: 12, merchant_id: 1 }] })
  const page = await openAppWith(connection, 'product/groupDetail/groupDetail', COMMUNITY_GROUP_QUERY)
  await page.press('添加到小店')
  await page.press('我的小店')
  expect(page.readText()).toContain('￥118.00')
  reLaunchTo('activity/seckillDetails/seckillDetails', FLASH_SALE_QUERY)
  await page.rendered()
  await page.press('添加到小店')
  // Without a shop id in the link, the page shows the user's own shop.
  openPage(ROUTE)
  await page.rendered()
  expect(page.readText()).toContain('￥19.90')
})

test('shows the flash sales of each day, and keeps the day tabs when a day has none', async () => {
  const { press, readText, listQueries } = await openShop()
  expect(readText()).toMatch(/限时秒杀.*￥168\.00/s)
  await press('明天预热中')
  expect(listQueries(OrderType.flashSale).at(-1)).toMatchObject({ dayType: '2' })
  expect(readText()).toMatch(/限时秒杀.*距开始.*￥49\.00/s)
  await press('后天预热中')
  expect(readText()).toMatch(/限时秒杀.*暂无商品.*社区团购/s)
})

test('sets and removes a reminder only on the tapped row', async () => {
  const connection = connect()
  const NEW_USER_MOBILE = '13900000077'
  signInUser(NEW_USER_MOBILE)
  const { press, app } = await openAppWith(connection, ROUTE, SHOP_QUERY)
  /**
   * Texts of the buttons in the two rows of community groups. Leaves out those of flash sales, because their number
   * depends on the time of day.
   */
  const labels = () =>
    app
      .findAll('.remind')
      .map((it) => it.text())
      .slice(-2)
  await press('开团提醒')
  expect([labels(), toast.value?.message]).toEqual([['取消提醒', '开团提醒'], '订阅提醒成功'])
  await press('取消提醒')
  expect([labels(), toast.value?.message]).toEqual([['开团提醒', '开团提醒'], '取消提醒成功'])
})

test('shows an empty state for an empty shop, but not if a request failed', async () => {
  const { readText } = await openShop(EMPTY_SHOP_QUERY)
  expect(readText()).toMatch(/第二面小铺.*小店橱窗，空空如也~.*去逛逛/s)

  const connection = connect()
  connection.network.responses[small_shop_activities] = Response.json({ code: 500, msg: '系统繁忙' })
  const failedPage = await openAppWith(connection, ROUTE, EMPTY_SHOP_QUERY)
  expect(failedPage.readText()).not.toContain('空空如也')
  delete connection.network.responses[small_shop_activities]
  await failedPage.press('重试')
  expect(failedPage.readText()).toContain('空空如也')
})

const [PREVIOUS_REFERRER_ID, SHARER_ID] = ['301', '348']
test.each([
  ['a signed-in user stores them as the referrer', { isShare: true, userId: SHARER_ID }, SHARER_ID],
  ['a visitor keeps the previous referrer', { isShare: true }, PREVIOUS_REFERRER_ID],
])('opening a card shared by %s', async (_, shareQuery, referrer) => {
  const connection = connect()
  setStorage('pidCode', PREVIOUS_REFERRER_ID)
  await openAppWith(connection, ROUTE, { ...SHOP_QUERY, ...shareQuery })
  expect(getStorage('pidCode')).toBe(referrer)
  expect(activePage.value!.createShareCard!(ShareChannel.chat)).toMatchObject({
    title: '为你推荐阿森的地下室',
    query: { isShare: true, merchantId: '1', shopId: '12' },
  })
})
