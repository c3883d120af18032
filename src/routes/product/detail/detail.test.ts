import { expect, test } from 'vitest'
import { notice } from '@/kit/notices'
import { front, goBack, openPage, pages, type Query } from '@/kit/pages'
import { getStorage, setStorage } from '@/kit/storage'
import type { AddressHolder } from '@/types/addressBook'
import { config_get, merchant_detail, product_detail, product_skus, program_code } from '@/types/endpoints'
import { ShareChannel } from '@/types/payment'
import { keepStore } from '@/utils/merchant'
import { codeKey } from '../../../../server/operator/programCodeRoutes'
import { sampleStores } from '../../../../server/shop/samples/stores'
import { connect, openApp, show, signedIn } from '../../../../tests/support/app'

const PAGE = 'product/detail/detail'
const [SHIRT, SOLD_OUT, OFF_THE_SHELF] = [51, 7, 59]

async function openProduct(query: Query, answers: Record<string, unknown> = {}, user?: Parameters<typeof signedIn>[1]) {
  const line = connect()
  Object.assign(line.line.answers, answers)
  signedIn(undefined, user)
  return { ...line, ...(await show(line, PAGE, query)) }
}

test('what goes from the page into the cart is counted on its button', async () => {
  const page = await openProduct({ id: SHIRT })
  const inCart = () => Number(page.app.find('.buy .count').text())
  const before = inCart()
  expect(page.text()).toContain('已选米白 / S')
  await page.press('加入购物车')
  await page.press('墨绿')
  expect(page.text()).toContain('已选墨绿 / S')
  await page.app.find('.sheet .acts button').trigger('click')
  await page.settled()
  expect([inCart(), notice.value?.message]).toEqual([before + 1, '加入购物车成功'])
})

test('the kind that was chosen stays after a visit to the cart', async () => {
  const page = await openProduct({ id: SHIRT })
  await page.press('加入购物车')
  await page.press('墨绿')
  openPage('pages/cart/cart')
  await page.settled()
  goBack()
  await page.settled()
  expect(page.text()).toContain('已选墨绿 / S')
})

test.each([
  [SOLD_OUT, '已售罄', '您来晚了，商品已售罄'],
  [OFF_THE_SHELF, '已下架', '您来晚了，商品已经下架'],
])('product %i can be read, but not be bought: %s', async (id, label, words) => {
  const page = await openProduct({ id })
  expect(page.app.findAll('.buy .btn:disabled').map((it) => it.text())).toEqual(['加入购物车', label])
  expect(page.text()).toContain(words)
})

test('a product that is gone says so; what was lost on the way can be asked for again', async () => {
  const page = await openProduct({ id: 99_999 })
  expect(page.text()).toContain('该商品不存在')
  expect(page.text()).not.toContain('重试')
  page.line.down = true
  const lost = await show(page, 'product/detail/detail', { id: 1 })
  page.line.down = false
  await lost.press('重试')
  expect(lost.text()).toContain('立即购买')
})

test.each([
  ['that is the only one', { Many_Store: 0 }, {}, ['1']],
  ['that the link names', { Many_Store: 1 }, { merchantId: 2 }, ['2']],
  ['that carries the small shop of the link', { Many_Store: 1 }, { merchantId: 1, shopId: 12 }, ['1']],
  ['that the link names, but not if there is none', { Many_Store: 1 }, { merchantId: 77 }, []],
])('the page shows the product as in the store %s', async (_, config, query, stores) => {
  const page = await openProduct({ id: SHIRT, ...query }, { [config_get]: config })
  expect(page.sentTo(product_detail).map(({ fields }) => fields.merchantId ?? '')).toEqual(stores)
  expect(page.text().includes('重试')).toBe(stores.length === 0)
})

test('coming back from the address book only the address is another', async () => {
  const page = await openProduct({ id: SHIRT })
  const asked = () => page.sentTo(product_detail).length
  const before = asked()
  openPage('mine/address/address', { isChoose: true })
  await page.drawn()
  const holder = pages.value.find(({ route }) => route === PAGE)!.fields as AddressHolder
  holder.address = { ...holder.address!, address: '杭州市拱墅区', house: '小河直街 18 号' }
  goBack()
  await page.drawn()
  expect([asked(), page.text()]).toEqual([before, expect.stringContaining('杭州市拱墅区小河直街 18 号')])

  openPage('pages/about/about')
  await page.drawn()
  goBack()
  await page.drawn()
  expect([asked(), page.text()]).toEqual([before + 1, expect.stringContaining('杭州市拱墅区小河直街 18 号')])
})

test('a program code says which product it is, whose store, and who made it', async () => {
  const page = await openProduct({ scene: codeKey(9, `${SHIRT}_1_12`) }, { [config_get]: { Many_Store: 1 } })
  expect(page.text()).toContain('南窗十周年纪念T恤')
  expect(page.sentTo(merchant_detail)[0]!.fields).toEqual({ id: '12' })
  expect(getStorage('pidCode')).toBe('9')
})

test('who came by a program code keeps its prices, also after choosing another store', async () => {
  const page = await openProduct({ scene: codeKey(9, `${SHIRT}_1_12`) }, { [config_get]: { Many_Store: 1 } })
  openPage('pages/nearby/nearby', { isChoose: true })
  await page.drawn()
  await page.press('外滩唱片行')
  await page.press('加入购物车')
  expect(page.sentTo(product_skus)[0]!.fields.merchantId).toBe('1')
})

test.each([
  ['a chat', ShareChannel.chat, {}, '3'],
  ['the timeline', ShareChannel.timeline, {}, undefined],
  ['the timeline, by who came to a store', ShareChannel.timeline, { merchantId: 2 }, '3'],
])('the card for %s names the store of the user only where it should', async (_, channel, opened, store) => {
  await openProduct({ id: SHIRT, ...opened })
  setStorage('MERCHANT', { id: 3, title: '门店', type: 1, isBusiness: true })
  expect(front.value!.share!(channel).query.merchantId?.toString()).toBe(store)
})

test.each([
  ['a chat and a poster', false, '/code.svg', ['微信好友', '生成海报', '取消']],
  ['no chat to who came from a video', true, '/code.svg', ['生成海报', '取消']],
  ['no poster without a program code', false, null, ['微信好友', '取消']],
])('the share sheet offers %s', async (_, isVideoScene, code, offered) => {
  const line = connect()
  line.line.answers = { [program_code]: code }
  signedIn()
  setStorage('isVideoScene', isVideoScene)
  const page = await show(line, PAGE, { id: SHIRT })
  await page.press('分享', '.cost')
  expect(page.app.findAll('.sheet button').map((it) => it.text())).toEqual(offered)
})

test('users put products into the small shop that the store carries', async () => {
  const page = await openProduct({ id: 1 }, {}, { listShopBase: [{ id: 12, merchant_id: 1 }] })
  await page.press('添加到小店')
  await page.press('我的小店')
  expect(page.text()).toContain('阿森的地下室')
  goBack()
  await page.drawn()
  expect(page.text()).toContain('去小店')
})

test('a mark asks for a sign-in and can be taken back', async () => {
  const page = await openApp(PAGE, { id: SHIRT })
  const isMarked = () =>
    page.app
      .findAll('.buy .press')
      .find((it) => it.text() === '收藏')!
      .attributes('aria-pressed')
  await page.press('收藏')
  expect(front.value?.route).toBe('pages/applogin/index')
  signedIn()
  goBack()
  await page.drawn()
  const before = isMarked()
  await page.press('收藏')
  expect(isMarked()).not.toBe(before)
  await page.press('收藏')
  expect(isMarked()).toBe(before)
})

test('the checkout hears of the small shop in which the user is, also when the link names none', async () => {
  const line = connect()
  line.line.answers[config_get] = { Many_Store: 1 }
  signedIn()
  keepStore(sampleStores.at(-1)!)
  const page = await show(line, PAGE, { id: SHIRT })
  await page.press('立即购买')
  await page.press('立即购买', '.sheet')
  expect(front.value).toMatchObject({ route: 'product/subOrder/subOrder', query: { merchantId: '1', shopId: '12' } })
})
