import { beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { showWidget } from '../../tests/support/widget'
import { msg, toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { product_sku_params, product_skus, purchase_add, purchase_buy, purchase_list } from '@/types/endpoints'
import type { Merchant, Product, Sku } from '@/types/shop'
import { storeConfig } from '@/utils/config'
import ProductPopup from './ProductPopup.vue'
import { initialSku, isBelowMinimum, quantityProblem, findSku, withSku } from './skuChoice'

const SHIRT = 51
const shirt: Product = {
  id: SHIRT,
  title: '纪念T恤',
  pic: 'shirt.png',
  salePrice: 168,
  actualPrice: 168,
  stock: 120,
  isPeriphery: 0,
  categoryNames: [],
}
const sku = (skuId: number, values: string[], stock: number, price: number): Sku => ({
  skuId,
  stock,
  salePrice: price,
  actualPrice: price,
  properties: JSON.stringify(values.map((value, index) => ({ id: index + 1, value }))),
})
/** Disc and sleeve colours share a value: both can be black. */
const groups = [
  { id: 1, paramName: '唱片', params: ['黑', '蓝'] },
  { id: 2, paramName: '封套', params: ['白', '黑'] },
]
const skus = [sku(11, ['黑', '白'], 0, 110), sku(12, ['黑', '黑'], 4, 120), sku(13, ['蓝', '黑'], 2, 130)]

test.each([
  ['the SKU that has all these values', { 1: '蓝', 2: '黑' }, 13],
  ["no SKU if the combination doesn't exist", { 1: '蓝', 2: '白' }, undefined],
  ['no SKU until every group has a value', { 2: '黑' }, undefined],
])('the selected options match %s', (_, choice, skuId) => expect(findSku(skus, choice)?.skuId).toBe(skuId))

test.each([
  [undefined, 12],
  [11, 12],
  ['13', 13],
])('if the page last showed SKU %s, the chooser opens with SKU %i, which is in stock', (before, first) =>
  expect(initialSku(skus, before)?.skuId).toBe(first),
)

test.each([
  ["the page's price if the SKU belongs to the activity", 7, 168],
  ["the SKU's own price if it belongs to another activity", 8, 120],
  ["the SKU's own price if it belongs to no activity", undefined, 120],
])('the price of a SKU on the page of an activity: %s', (_, apId, salePrice) =>
  expect(withSku(shirt, { ...skus[1]!, apId }, 7)).toMatchObject({
    skuId: 12,
    properties: '黑 / 黑',
    salePrice,
    actId: apId,
  }),
)

test.each([
  [1, 5, undefined, 0, '库存不足'],
  [6, 5, undefined, 9, '非常的抱歉，本产品库存量剩余5'],
  [3, 5, 3, 5, '购买数量超出剩余库存2，请重新选择'],
  [1, 5, 5, 5, '产品已售罄，平台正在紧急补货中...'],
  [2, 5, 3, 5, undefined],
])(
  'buying %i with %i in stock, %s of them reserved and %i left of the SKU, shows the message: %s',
  (quantity, stock, payQuantity, left, why) =>
    expect(quantityProblem({ ...shirt, stock, payQuantity }, left, quantity)).toBe(why),
)

test.each([
  [3, 3, true],
  [3, 4, false],
  ['0.1', 100, false],
])('%s × %i is below the minimum order amount of 10: %s', (price, quantity, isBelow) =>
  expect(isBelowMinimum(price, quantity, '10')).toBe(isBelow),
)

/** Mounts the chooser in a parent that unmounts it on `hidePopup`; `events` lists the events that it emits. */
async function openChooser(
  props: { product?: Product; regularProduct?: Product; activityId?: number; merchant?: Merchant } = {},
  responses: Record<string, unknown> = {},
) {
  const isShow = ref(false)
  const events: [event: string, detail?: unknown][] = []
  const holder = () =>
    isShow.value &&
    h(ProductPopup<Product>, {
      product: shirt,
      ...props,
      onGetPor: ({ detail }) => events.push(['getPor', detail.skuId]),
      onAddCartSuccess: ({ detail }) => events.push(['addCartSuccess', detail]),
      onHidePopup: () => (events.push(['hidePopup']), (isShow.value = false)),
    })
  const page = await showWidget({ setup: () => holder })
  Object.assign(page.network.responses, responses)
  signInUser()
  isShow.value = true
  await page.settled()
  const field = () => page.app.find<HTMLInputElement>('input[aria-label="数量"]')
  const waitUntilClosed = () => vi.waitUntil(() => !isShow.value)
  return { ...page, events, field, waitUntilClosed, reopen: () => (isShow.value = true) }
}
beforeEach(() => msg('–'))

test("a sold-out combination can't be bought, and the quantity is limited to the stock of the SKU", async () => {
  const { app, events, readText, press, field, requestsTo } = await openChooser(
    {},
    { [product_skus]: skus, [product_sku_params]: groups },
  )
  const selectedValues = () => app.findAll('[role="radio"][aria-checked="true"]').map((it) => it.text())
  expect([selectedValues(), readText()]).toEqual([['黑', '黑'], expect.stringContaining('￥120.00')])

  await field().setValue('9')
  expect([field().element.value, toast.value?.message]).toEqual(['4', '非常的抱歉，本产品最多可购买4'])
  await field().trigger('blur')
  await press('蓝')
  expect([field().element.value, events]).toEqual([
    '2',
    [
      ['getPor', 12],
      ['getPor', 13],
    ],
  ])

  await press('黑')
  await press('白')
  expect(toast.value?.message).toBe('库存不足')
  expect([selectedValues(), events.at(-1), field().exists()]).toEqual([['黑', '白'], ['getPor', 12], false])
  expect(readText()).toContain('￥120.00')
  await press('加入购物车')
  expect(requestsTo(purchase_add)).toEqual([])
})

test('adds a product to the cart only once on a double tap', async () => {
  const bund = { id: 2, title: '外滩唱片行', type: 4, isBusiness: true }
  const overseas = { ...shirt, isOtc: 5 }
  const { events, press, waitUntilClosed, requestsTo } = await openChooser({
    product: overseas,
    merchant: { ...bund, id: 12, type: 5, merchantDTO: bund },
  })
  // The cart belongs to the store that hosts the small shop.
  expect(requestsTo(purchase_list)[0]!.fields.merchantId).toBe('2')
  const before = await callServer('GET', purchase_list)
  await press('增加')
  // The second tap arrives during the closing animation.
  await Promise.all([press('加入购物车'), press('加入购物车')])
  await waitUntilClosed()
  expect(events).toContainEqual(['addCartSuccess', { quantity: 2 }])
  const [line, ...others] = await callServer('GET', purchase_list)
  expect(line).toMatchObject({ productId: SHIRT, quantity: 2, merchantId: 2, shopId: 12 })
  expect(requestsTo(purchase_add)[0]!.fields.orderType).toBe('10')
  expect(others).toEqual(before)
})

test('closes the sheet at once, and reports the added product when the response arrives', async () => {
  let respond: (data: null) => void = () => {}
  const added = new Promise((resolve) => (respond = resolve))
  const { events, press, waitUntilClosed } = await openChooser({}, { [purchase_add]: added })
  const pressed = press('加入购物车')
  await waitUntilClosed()
  respond(null)
  await pressed
  expect(events.slice(1)).toEqual([['hidePopup'], ['addCartSuccess', { quantity: 1 }]])
})

test("a product isn't added a second time while the first request to add it is in flight", async () => {
  let respond: (data: null) => void = () => {}
  const added = new Promise((resolve) => (respond = resolve))
  const { events, readText, tap, waitUntilClosed, reopen, settled, requestsTo } = await openChooser(
    {},
    { [purchase_add]: added },
  )
  await tap('加入购物车')
  await waitUntilClosed()
  reopen()
  await vi.waitUntil(() => readText().includes('加入购物车'))
  await tap('加入购物车')
  expect(toast.value?.message).toBe('正在提交，请稍候')
  respond(null)
  await settled()
  expect(events.filter(([event]) => event === 'addCartSuccess')).toHaveLength(1)
  expect(requestsTo(purchase_add)).toHaveLength(1)
})

test("buys an activity's product directly if the order reaches the minimum amount", async () => {
  const inActivity = { ...sku(510, [], 9, 168), apId: 7, actualPrice: 90 }
  const { press, requestsTo, readText } = await openChooser({}, { [product_skus]: [inActivity], [purchase_buy]: '99' })
  // Regular member prices don't apply in activities.
  expect(readText()).toContain('￥168.00')
  storeConfig({ Min_Order_Money: 300 })
  await press('立即购买')
  expect([toast.value?.message, requestsTo(purchase_buy)]).toEqual(['最小下单金额为300元', []])
  await press('增加')
  await press('立即购买')
  const bought = { skuId: '510', quantity: '2', productId: String(SHIRT), activityId: '7' }
  expect(requestsTo(purchase_buy)[0]!.fields).toEqual(bought)
  expect(activePage.value).toMatchObject({
    route: 'product/subOrder/subOrder',
    query: { orderType: '1', activityId: '7' },
  })
})

test("applies an activity's purchase limits only to the SKUs that belong to the activity", async () => {
  const { press, field } = await openChooser(
    { product: { ...shirt, maxBuy: 1, stock: 1 }, regularProduct: shirt, activityId: 7 },
    { [product_skus]: [{ ...skus[1]!, apId: 7 }, skus[2]!], [product_sku_params]: groups },
  )
  await press('增加')
  expect(field().element.value).toBe('1')
  await press('蓝')
  await press('增加')
  expect(field().element.value).toBe('2')
})

test('products paid in points alone can be bought below the minimum order amount', async () => {
  const { press, requestsTo } = await openChooser(
    { product: { ...shirt, mode: 2, integral: 450 } },
    { [product_skus]: [sku(510, [], 9, 0)], [purchase_buy]: '99' },
  )
  storeConfig({ Min_Order_Money: 300 })
  await press('立即购买')
  expect(requestsTo(purchase_buy)).toHaveLength(1)
})

test('closes the sheet when loading fails, so that it can be opened again', async () => {
  const { events } = await openChooser({}, { [product_sku_params]: new Response('', { status: 502 }) })
  expect(events).toEqual([['hidePopup']])
})
