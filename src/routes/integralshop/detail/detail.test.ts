import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import { OrderType } from '@/types/cart'
import { address_set_default, merchant_detail, purchase_add, purchase_buy } from '@/types/endpoints'
import { StoreType } from '@/types/shop'
import { encodeScene } from '../../../../server/operator/programCodeRoutes'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'

const PAGE = 'integralshop/detail/detail'
const [BRUSH, TOTE, SOLD_OUT, OFF_THE_SHELF] = [81, 83, 85, 86]
const [CURRENT_STORE, LINKED_STORE] = [3, 2]
const [PREVIOUS_REFERRER, SHARER] = [7, 9]

async function openGoods(query: Query, prepareNetwork?: (network: ReturnType<typeof connect>['network']) => void) {
  const connection = connect()
  signInUser()
  setStorage('MERCHANT', { id: CURRENT_STORE, title: '胡同口唱片店', type: StoreType.other, isBusiness: true })
  setStorage('smallShop', { id: 12, title: '别人的小店', type: StoreType.smallShop, isBusiness: true })
  setStorage('pidCode', `${PREVIOUS_REFERRER}`)
  prepareNetwork?.(connection.network)
  return { ...connection, ...(await openAppWith(connection, PAGE, query)) }
}

test.each([
  [BRUSH, '600积分+￥19.00', '立即兑换', undefined],
  [TOTE, '450积分', '立即兑换', undefined],
  [SOLD_OUT, '800积分', '立即兑换', '您来晚了，商品已经卖完了'],
  [OFF_THE_SHELF, '100积分', '已下架', '您来晚了，商品已经下架'],
])('product %i costs %s and has the buy button "%s"', async (id, price, buyLabel, unavailableNote) => {
  const { app } = await openGoods({ id })
  expect(app.find('.cost .price').text()).toBe(price)
  const buttons = app.findAll('.buy .btn')
  expect(buttons.map((it) => it.text())).toEqual(['加入购物车', buyLabel])
  const isUnavailable = unavailableNote !== undefined
  expect(buttons.map((it) => it.attributes('disabled') !== undefined)).toEqual([isUnavailable, isUnavailable])
  expect(app.findAll('.unavailable-note').map((it) => it.text())).toEqual(isUnavailable ? [unavailableNote] : [])
})

test.each<[openedFrom: string, query: Query, store: number, referrer: number]>([
  ['a program code', { scene: encodeScene(SHARER, `${BRUSH}_${LINKED_STORE}`) }, LINKED_STORE, SHARER],
  ['a shared link', { id: BRUSH, merchantId: LINKED_STORE, isShare: true, userId: SHARER }, LINKED_STORE, SHARER],
  ['a shared link without store and sharer', { id: BRUSH, isShare: true }, CURRENT_STORE, PREVIOUS_REFERRER],
])(
  'when opened from %s, adds products to the cart for the right store and remembers the right referrer',
  async (_, query, store, referrer) => {
    const page = await openGoods(query)
    await page.press('加入购物车')
    await page.app.find('.sheet .actions .btn').trigger('click')
    await page.settled()
    expect(page.requestsTo(purchase_add)[0]!.fields).toMatchObject({
      merchantId: `${store}`,
      orderType: `${OrderType.points}`,
    })
    expect(getStorage('pidCode')).toBe(`${referrer}`)
    // The next share must link to this store, not to the small shop visited before.
    if (store === LINKED_STORE) expect(getStorage('smallShop')).toBe('')
  },
)

test("blocks buying while the store of the link can't be loaded, instead of using another store", async () => {
  const page = await openGoods({ id: BRUSH, merchantId: LINKED_STORE }, ({ responses }) => {
    responses[merchant_detail] = new Response('', { status: 502 })
  })
  await page.press('立即兑换')
  expect([toast.value?.message, page.app.find('.sheet .actions').exists()]).toEqual(['网络异常，请稍后重试', false])
  delete page.network.responses[merchant_detail]
  await page.press('立即兑换')
  await page.press('立即购买')
  expect(page.requestsTo(purchase_buy)[0]!.fields.merchantId).toBe(`${LINKED_STORE}`)
  expect(activePage.value).toMatchObject({
    route: 'product/subOrder/subOrder',
    query: { orderType: `${OrderType.points}`, merchantId: `${LINKED_STORE}` },
  })
})

test('shows the default address that the user has just changed in the address book', async () => {
  const page = await openGoods({ id: BRUSH })
  expect(page.readText()).toContain('示例路 120 弄')
  openPage('mine/address/address')
  await page.rendered()
  await callServer('POST', address_set_default, { id: 2 })
  goBack()
  await page.rendered()
  expect(page.readText()).not.toContain('示例路 120 弄')
})
