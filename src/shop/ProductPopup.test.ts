import { beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { signInUser } from '../../tests/support/app'
import { callServer } from '../../tests/support/server'
import { showWidget } from '../../tests/support/widget'
import { msg, toast } from '@/kit/toasts'
import { activePage } from '@/kit/pages'
import { product_sku_params, product_skus, purchase_add, purchase_buy, purchase_list } from '@/types/endpoints'
import { OrderType } from '@/types/cart'
import { OtcFlag, PAID_WITH_POINTS, StoreType, type Merchant, type Product, type Sku } from '@/types/shop'
import { storeConfig } from '@/utils/config'
import ProductPopup from './ProductPopup.vue'
import { initialSku, isBelowMinimum, quantityProblem, findSku, withSku } from './skuChoice'

const SHIRT_ID = 51
/** The activity product on whose page the user is. */
const ACTIVITY_PRODUCT_ID = 7
const PURCHASE_ID = '99'
const shirt: Product = {
  id: SHIRT_ID,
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
/** Disc and sleeve can both be black: the same value in two groups. */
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
  ['the first SKU in stock if the page has shown none', undefined, 12],
  ['the first SKU in stock if the one on the page is sold out', 11, 12],
  ['the SKU on the page if it is in stock', '13', 13],
])('the chooser opens with %s', (_, skuOnPage, initialSkuId) =>
  expect(initialSku(skus, skuOnPage)?.skuId).toBe(initialSkuId),
)

test.each([
  ["the page's price if the SKU belongs to the activity", ACTIVITY_PRODUCT_ID, 168],
  ["the SKU's own price if it belongs to another activity", 8, 120],
  ["the SKU's own price if it belongs to no activity", undefined, 120],
])('on the page of an activity, a SKU has %s', (_, apId, salePrice) =>
  expect(withSku(shirt, { ...skus[1]!, apId }, ACTIVITY_PRODUCT_ID)).toMatchObject({
    skuId: 12,
    properties: '黑 / 黑',
    salePrice,
    actId: apId,
  }),
)

test.each([
  ['the SKU is sold out', { quantity: 1, skuStock: 0, reserved: 0 }, '库存不足'],
  [
    'the quantity exceeds the stock of the product',
    { quantity: 6, skuStock: 9, reserved: 0 },
    '非常的抱歉，本产品库存量剩余5',
  ],
  [
    'the quantity exceeds what open orders leave',
    { quantity: 3, skuStock: 5, reserved: 3 },
    '购买数量超出剩余库存2，请重新选择',
  ],
  ['open orders leave nothing', { quantity: 1, skuStock: 5, reserved: 5 }, '产品已售罄，平台正在紧急补货中...'],
  ['no problem if open orders leave enough', { quantity: 2, skuStock: 5, reserved: 3 }, undefined],
])('checks the quantity of a product with 5 in stock: %s', (_, { quantity, skuStock, reserved }, message) =>
  expect(quantityProblem({ ...shirt, stock: 5, payQuantity: reserved }, skuStock, quantity)).toBe(message),
)

test.each([
  [3, 3, true],
  [3, 4, false],
  ['0.1', 100, false],
])('%s yuan × %i is below the minimum order amount of 10 yuan: %s', (price, quantity, isBelow) =>
  expect(isBelowMinimum(price, quantity, '10')).toBe(isBelow),
)

/** Mounts the chooser in a parent that unmounts it on `hidePopup`; `events` lists the events that it emits. */
async function openChooser(
  props: {
    product?: Product
    regularProduct?: Product
    orderType?: number
    activityId?: number
    actId?: number
    merchant?: Merchant
  } = {},
  responses: Record<string, unknown> = {},
) {
  const isMounted = ref(false)
  const events: [event: string, detail?: unknown][] = []
  const renderChooser = () =>
    isMounted.value &&
    h(ProductPopup<Product>, {
      product: shirt,
      ...props,
      onGetPor: ({ detail }) => events.push(['getPor', detail.skuId]),
      onAddCartSuccess: ({ detail }) => events.push(['addCartSuccess', detail]),
      onHidePopup: () => (events.push(['hidePopup']), (isMounted.value = false)),
    })
  const page = await showWidget({ setup: () => renderChooser })
  Object.assign(page.network.responses, responses)
  signInUser()
  isMounted.value = true
  await page.settled()
  const field = () => page.app.find<HTMLInputElement>('input[aria-label="数量"]')
  const waitUntilClosed = () => vi.waitUntil(() => !isMounted.value)
  return { ...page, events, field, waitUntilClosed, reopen: () => (isMounted.value = true) }
}
// Replaces the toast of the previous test.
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

test('a double tap adds an overseas product only once, to the cart of the store that hosts the small shop', async () => {
  const hostStore = { id: 2, title: '外滩唱片行', type: StoreType.other, isBusiness: true }
  const smallShop = { ...hostStore, id: 12, type: StoreType.smallShop, merchantDTO: hostStore }
  const { events, press, waitUntilClosed, requestsTo } = await openChooser({
    product: { ...shirt, isOtc: OtcFlag.overseas },
    merchant: smallShop,
  })
  expect(requestsTo(purchase_list)[0]!.fields.merchantId).toBe('2')
  const previousLines = await callServer('GET', purchase_list)
  await press('增加')
  // The second tap arrives during the closing animation.
  await Promise.all([press('加入购物车'), press('加入购物车')])
  await waitUntilClosed()
  expect(events).toContainEqual(['addCartSuccess', { quantity: 2 }])
  const [newLine, ...otherLines] = await callServer('GET', purchase_list)
  expect(newLine).toMatchObject({ productId: SHIRT_ID, quantity: 2, merchantId: hostStore.id, shopId: smallShop.id })
  expect(requestsTo(purchase_add)[0]!.fields.orderType).toBe(String(OrderType.overseas))
  expect(otherLines).toEqual(previousLines)
})

test('the chooser closes before the product is in the cart, and emits `addCartSuccess` when the response arrives', async () => {
  let respond: (data: null) => void = () => {}
  const added = new Promise((resolve) => (respond = resolve))
  const { events, press, waitUntilClosed } = await openChooser({}, { [purchase_add]: added })
  const pressed = press('加入购物车')
  await waitUntilClosed()
  respond(null)
  await pressed
  // The first event, `getPor`, only reports the initial SKU.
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

test('an overseas product in a flash sale is a flash-sale order, and must reach the minimum amount', async () => {
  const activitySku = { ...sku(510, [], 9, 168), apId: ACTIVITY_PRODUCT_ID, actualPrice: 90 }
  const { press, requestsTo, readText } = await openChooser(
    { product: { ...shirt, isOtc: OtcFlag.overseas }, orderType: OrderType.flashSale, actId: 3 },
    { [product_skus]: [activitySku], [purchase_buy]: PURCHASE_ID },
  )
  // The member price of 90 yuan doesn't apply in activities.
  expect(readText()).toContain('￥168.00')
  storeConfig({ Min_Order_Money: 300 })
  await press('立即购买')
  expect([toast.value?.message, requestsTo(purchase_buy)]).toEqual(['最小下单金额为300元', []])
  await press('增加')
  await press('立即购买')
  const activityId = String(ACTIVITY_PRODUCT_ID)
  expect(requestsTo(purchase_buy)[0]!.fields).toEqual({
    skuId: '510',
    quantity: '2',
    productId: String(SHIRT_ID),
    activityId,
  })
  expect(activePage.value).toMatchObject({
    route: 'product/subOrder/subOrder',
    query: { ids: PURCHASE_ID, orderType: String(OrderType.flashSale), activityId },
  })
})

test("applies an activity's purchase limits only to the SKUs that belong to the activity", async () => {
  const { press, field } = await openChooser(
    { product: { ...shirt, maxBuy: 1, stock: 1 }, regularProduct: shirt, activityId: ACTIVITY_PRODUCT_ID },
    { [product_skus]: [{ ...skus[1]!, apId: ACTIVITY_PRODUCT_ID }, skus[2]!], [product_sku_params]: groups },
  )
  await press('增加')
  expect(field().element.value).toBe('1')
  await press('蓝')
  await press('增加')
  expect(field().element.value).toBe('2')
})

test('the minimum order amount does not apply to products that cost only points', async () => {
  const { press, requestsTo } = await openChooser(
    { product: { ...shirt, mode: PAID_WITH_POINTS, integral: 450 } },
    { [product_skus]: [sku(510, [], 9, 0)], [purchase_buy]: PURCHASE_ID },
  )
  storeConfig({ Min_Order_Money: 300 })
  await press('立即购买')
  expect(requestsTo(purchase_buy)).toHaveLength(1)
})

test.each([
  ['closes for a product with several SKUs, so that the user can open it again', skus, ['hidePopup']],
  ['opens for a product with a single SKU', [skus[1]], ['getPor', 12]],
])('if the specifications fail to load, the chooser %s', async (_, productSkus, event) => {
  const specifications = new Response('', { status: 502 })
  const { events } = await openChooser({}, { [product_skus]: productSkus, [product_sku_params]: specifications })
  expect(events).toEqual([event])
})
