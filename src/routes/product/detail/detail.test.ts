import { expect, test } from 'vitest'
import { toast } from '@/kit/toasts'
import { activePage, goBack, openPage, mountedPages, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import type { AddressHolder } from '@/types/addressBook'
import { config_get, merchant_detail, product_detail, product_skus, program_code } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import { setCurrentStore } from '@/utils/merchant'
import { encodeScene } from '../../../../server/operator/programCodeRoutes'
import { sampleStores } from '../../../../server/shop/samples/stores'
import { connect, openApp, openAppWith, signInUser } from '../../../../tests/support/app'

const PAGE = 'product/detail/detail'
const [SHIRT, SOLD_OUT, OFF_THE_SHELF] = [51, 7, 59]
/** Text of a QR code that user 9 has shared: the shirt, in store 1 and its small shop 12. */
const SHIRT_SCENE = encodeScene(9, `${SHIRT}_1_12`)

async function openProduct(
  query: Query,
  responses: Record<string, unknown> = {},
  user?: Parameters<typeof signInUser>[1],
) {
  const server = connect()
  Object.assign(server.network.responses, responses)
  signInUser(undefined, user)
  return { ...server, ...(await openAppWith(server, PAGE, query)) }
}

test('adding the product to the cart updates the count on the cart button', async () => {
  const page = await openProduct({ id: SHIRT })
  const cartCount = () => Number(page.app.find('.buy .count').text())
  const before = cartCount()
  expect(page.readText()).toContain('已选米白 / S')
  await page.press('加入购物车')
  await page.press('墨绿')
  expect(page.readText()).toContain('已选墨绿 / S')
  await page.app.find('.sheet .actions button').trigger('click')
  await page.settled()
  expect([cartCount(), toast.value?.message]).toEqual([before + 1, '加入购物车成功'])
})

test('keeps the chosen variant after a visit to the cart', async () => {
  const page = await openProduct({ id: SHIRT })
  await page.press('加入购物车')
  await page.press('墨绿')
  openPage('pages/cart/cart')
  await page.settled()
  goBack()
  await page.settled()
  expect(page.readText()).toContain('已选墨绿 / S')
})

test.each([
  [SOLD_OUT, '已售罄', '您来晚了，商品已售罄'],
  [OFF_THE_SHELF, '已下架', '您来晚了，商品已经下架'],
])("the page shows product %i but doesn't let the user buy it: %s", async (id, label, explanation) => {
  const page = await openProduct({ id })
  expect(page.app.findAll('.buy .btn:disabled').map((it) => it.text())).toEqual(['加入购物车', label])
  expect(page.readText()).toContain(explanation)
})

test("shows that a product doesn't exist, and offers a retry only after a network failure", async () => {
  const page = await openProduct({ id: 99_999 })
  expect(page.readText()).toContain('该商品不存在')
  expect(page.readText()).not.toContain('重试')
  page.network.isDown = true
  const failedPage = await openAppWith(page, PAGE, { id: 1 })
  page.network.isDown = false
  await failedPage.press('重试')
  expect(failedPage.readText()).toContain('立即购买')
})

test.each([
  ['the product of the only store', { Many_Store: 0 }, {}, ['1']],
  ['the product of the store in the link', { Many_Store: 1 }, { merchantId: 2 }, ['2']],
  [
    'the product of the store that the small shop in the link belongs to',
    { Many_Store: 1 },
    { merchantId: 1, shopId: 12 },
    ['1'],
  ],
  ["a retry button if the store in the link doesn't exist", { Many_Store: 1 }, { merchantId: 77 }, []],
])('the page shows %s', async (_, config, query, storeIds) => {
  const page = await openProduct({ id: SHIRT, ...query }, { [config_get]: config })
  expect(page.requestsTo(product_detail).map(({ fields }) => fields.merchantId ?? '')).toEqual(storeIds)
  expect(page.readText().includes('重试')).toBe(storeIds.length === 0)
})

test.each([
  ['a page', 'pages/about/about'],
  ['the coupon page', 'product/coupon/coupon'],
])('a visitor who signs in on %s sees the prices of the current store', async (_, route) => {
  const server = connect()
  server.network.responses[config_get] = { Many_Store: 1 }
  setCurrentStore(sampleStores[2]!)
  const page = await openAppWith(server, PAGE, { id: SHIRT })
  const storeId = () => server.requestsTo(product_detail).at(-1)!.fields.merchantId
  expect(storeId()).toBeUndefined()
  openPage(route)
  await page.rendered()
  signInUser()
  goBack()
  await page.rendered()
  expect(storeId()).toBe(String(sampleStores[2]!.id))
})

test('the SKU chooser shows a visitor the same prices as the page', async () => {
  const server = connect()
  server.network.responses[config_get] = { Many_Store: 1, Is_Store_Price_Stock: 1 }
  setCurrentStore(sampleStores[2]!)
  const page = await openAppWith(server, PAGE, { id: SHIRT })
  await page.press('加入购物车')
  const [pageStoreId, chooserStoreId] = [product_detail, product_skus].map(
    (path) => server.requestsTo(path)[0]!.fields.merchantId,
  )
  expect(chooserStoreId).toBe(pageStoreId)
})

test('going back from the address book only updates the address; going back from the about page reloads the product', async () => {
  const page = await openProduct({ id: SHIRT })
  const requestCount = () => page.requestsTo(product_detail).length
  const before = requestCount()
  openPage('mine/address/address', { isChoose: true })
  await page.rendered()
  // The address book writes the selected address into the product page.
  const productPage = mountedPages.value.find(({ route }) => route === PAGE)!.exposed as AddressHolder
  productPage.address = { ...productPage.address!, address: '杭州市拱墅区', house: '小河直街 18 号' }
  goBack()
  await page.rendered()
  expect([requestCount(), page.readText()]).toEqual([before, expect.stringContaining('杭州市拱墅区小河直街 18 号')])

  openPage('pages/about/about')
  await page.rendered()
  goBack()
  await page.rendered()
  expect([requestCount(), page.readText()]).toEqual([before + 1, expect.stringContaining('杭州市拱墅区小河直街 18 号')])
})

test('a QR code determines the product, the store and the referrer', async () => {
  const page = await openProduct({ scene: SHIRT_SCENE }, { [config_get]: { Many_Store: 1 } })
  expect(page.readText()).toContain('南窗十周年纪念T恤')
  // The request for a small shop also returns its store.
  expect(page.requestsTo(merchant_detail)[0]!.fields).toEqual({ id: '12' })
  expect(getStorage('pidCode')).toBe('9')
})

test('a page opened by a QR code keeps the prices of the store in the code after another store is chosen', async () => {
  const page = await openProduct({ scene: SHIRT_SCENE }, { [config_get]: { Many_Store: 1 } })
  openPage('pages/nearby/nearby', { isChoose: true })
  await page.rendered()
  await page.press('外滩唱片行')
  await page.press('加入购物车')
  expect(page.requestsTo(product_skus)[0]!.fields.merchantId).toBe('1')
})

test.each([
  ['to a chat contains the current store', ShareChannel.chat, {}, '3'],
  ['to the timeline contains no store', ShareChannel.timeline, {}, undefined],
  [
    'to the timeline from a page opened with a store contains the current store',
    ShareChannel.timeline,
    { merchantId: 2 },
    '3',
  ],
])('a link shared %s', async (_, channel, query, storeId) => {
  await openProduct({ id: SHIRT, ...query })
  setStorage('MERCHANT', { id: 3, title: '门店', type: 1, isBusiness: true })
  expect(activePage.value!.createShareCard!(channel).query.merchantId?.toString()).toBe(storeId)
})

test.each([
  ['a chat and a poster', false, '/code.svg', ['微信好友', '生成海报', '取消']],
  ['no chat to users who came from a video', true, '/code.svg', ['生成海报', '取消']],
  ['no poster if there is no QR code', false, null, ['微信好友', '取消']],
])('the share sheet offers %s', async (_, isVideoScene, codeUrl, buttons) => {
  const server = connect()
  server.network.responses = { [program_code]: codeUrl }
  signInUser()
  setStorage('isVideoScene', isVideoScene)
  const page = await openAppWith(server, PAGE, { id: SHIRT })
  await page.press('分享', '.cost')
  expect(page.app.findAll('.sheet button').map((it) => it.text())).toEqual(buttons)
})

test("adds the product to the user's small shop", async () => {
  const smallShopOwner = { listShopBase: [{ id: 12, merchant_id: 1 }] }
  const page = await openProduct({ id: 1 }, {}, smallShopOwner)
  await page.press('添加到小店')
  await page.press('我的小店')
  expect(page.readText()).toContain('阿森的地下室')
  goBack()
  await page.rendered()
  expect(page.readText()).toContain('去小店')
})

test('the favourite button requires signing in, and each tap toggles it', async () => {
  const page = await openApp(PAGE, { id: SHIRT })
  const isFavourite = () =>
    page.app
      .findAll('.buy .labelled-icon')
      .find((it) => it.text() === '收藏')!
      .attributes('aria-pressed') === 'true'
  await page.press('收藏')
  expect(activePage.value?.route).toBe('pages/applogin/index')
  signInUser()
  goBack()
  await page.rendered()
  const before = isFavourite()
  await page.press('收藏')
  expect(isFavourite()).not.toBe(before)
  await page.press('收藏')
  expect(isFavourite()).toBe(before)
})

test.each([
  ['product page', PAGE, { id: SHIRT }, '立即购买'],
  ['product list', 'product/list/list', { searchTitle: '南窗十周年纪念T恤' }, '加入购物车'],
])("the %s passes the user's current small shop to the checkout", async (_, route, query, button) => {
  const server = connect()
  server.network.responses[config_get] = { Many_Store: 1, Is_Store_Price_Stock: 1 }
  signInUser()
  const smallShop = sampleStores.at(-1)!
  setCurrentStore(smallShop)
  const page = await openAppWith(server, route, query)
  await page.press(button)
  // The prices in the sheet are those of the small shop's parent store.
  expect(server.requestsTo(product_skus)[0]!.fields.merchantId).toBe('1')
  await page.press('立即购买', '.sheet')
  expect(activePage.value).toMatchObject({
    route: 'product/subOrder/subOrder',
    query: { merchantId: '1', shopId: '12' },
  })
})
