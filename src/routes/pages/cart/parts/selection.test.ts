import { expect, test } from 'vitest'
import { ActivityType, OrderType, type CartLine } from '@/types/cart'
import { OtcFlag } from '@/types/shop'
import { groupLines, selectToBuy, selectToRemove, type Tap, type SelectionResult } from './selection'
import { cartTotal } from '@/shop/cart/cartTotal'
import { checkoutQuery, hasTooManyStores } from './checkoutQuery'

/** Cart item that can be picked up (delivery method 1) or mailed (2). Method 3 is same-city delivery. */
const line = (id: number, fields: Partial<CartLine> = {}): CartLine => ({
  id,
  productId: id,
  skuId: id,
  title: `商品${id}`,
  pic: '',
  price: 10,
  quantity: 1,
  store: 5,
  isPeriphery: 0,
  baseModelList: [],
  productType: 1,
  supplierId: 1,
  merchantId: 1,
  deliverWay: '[1,2]',
  ...fields,
})

const seller1Lines = [
  line(1),
  line(2, { deliverWay: '[2]' }),
  line(3, { deliverWay: '[1]' }),
  line(4, { activityType: ActivityType.flashSale, activityState: 1 }),
]
const seller2Lines = [
  line(5, { supplierId: 2, activityType: ActivityType.newCustomer }),
  line(6, { supplierId: 2 }),
  line(7, { supplierId: 2, activityType: ActivityType.newCustomer }),
]
/** Items 8 to 10 are sold out, no longer sold, and from an activity that has ended. */
const seller3Lines = [
  line(8, { supplierId: 3, store: 0, isInvalid: true }),
  line(9, { supplierId: 3, isInvalid: true }),
  line(10, { supplierId: 3, activityType: ActivityType.flashSale, activityState: 0 }),
  line(11, { supplierId: 3, deliverWay: undefined }),
  line(12, { supplierId: 3 }),
]
const cart = [...seller1Lines, ...seller2Lines, ...seller3Lines]
const linesById = (ids: number[]) => ids.map((id) => cart.find((it) => it.id === id)!)
const idsAndRefusal = ({ lines, refusal }: SelectionResult) => [lines.map((it) => it.id), refusal]

const CANNOT_COMBINE = '暂不支持一起下单'
test.each<
  [
    title: string,
    selectedIds: number[],
    target: Tap['target'],
    tappedIds: number[],
    expectedIds: number[],
    refusal?: string,
    cartLines?: CartLine[],
  ]
>([
  ['adds an item that shares a delivery method', [1], 'line', [2], [1, 2]],
  ['refuses an item without a delivery method common to all', [1, 2], 'line', [3], [1, 2], CANNOT_COMBINE],
  ['selects nothing in a group if one of its items is refused', [], 'group', [1, 3, 2], [], CANNOT_COMBINE],
  ['refuses to combine other items with one that has no delivery method', [11], 'line', [12], [11], CANNOT_COMBINE],
  ['replaces the selection with an item of another seller', [1, 2], 'line', [6], [6]],
  ['clears the selection even if the items of another seller are refused', [1], 'group', [5, 6], [], CANNOT_COMBINE],
  ['refuses a sold-out item', [1], 'line', [8], [1], '商品8商品已售罄'],
  ['refuses an item that is no longer sold', [1], 'line', [9], [1], '商品9商品已下架或失效'],
  ['refuses an item whose activity has ended', [1], 'line', [10], [1], '商品10活动已结束'],
  ['refuses to select all items of several sellers', [1], 'all', [1, 2, 5], [1], '门店与门店之间不能一起下单'],
  ['refuses to select all items if the first one is sold out', [], 'all', [8, 1], [], '商品8商品已售罄'],
  [
    'refuses to mix activity and ordinary items if the cart has one seller',
    [1],
    'line',
    [4],
    [1],
    CANNOT_COMBINE,
    seller1Lines,
  ],
  ['mixes activity and ordinary items one by one if the cart has several sellers', [1], 'line', [4], [1, 4]],
  ['refuses a group that mixes activity and ordinary items', [], 'group', [5, 6, 7], [], CANNOT_COMBINE],
])('selecting items to buy: %s', (_, selectedIds, target, tappedIds, expectedIds, refusal, cartLines = cart) => {
  const result = selectToBuy({ target, lines: linesById(tappedIds) }, linesById(selectedIds), groupLines(cartLines))
  expect(idsAndRefusal(result)).toEqual([expectedIds, refusal])
})

test.each<[title: string, selectedIds: number[], target: Tap['target'], tappedIds: number[], expectedIds: number[]]>([
  ["adds a group whose items can't be bought together", [1], 'group', [1, 2, 3, 4], [1, 2, 3, 4]],
  ['replaces the selection with an item of another seller', [1], 'line', [8], [8]],
  ['adds a group of unavailable items of another seller', [1], 'group', [8, 9], [1, 8, 9]],
  ['adds all items of several sellers', [1], 'all', [1, 5, 8], [1, 5, 8]],
  ['adds an item if other items of its seller are already selected', [1, 5, 8], 'line', [9], [1, 5, 8, 9]],
])('selecting items to delete: %s', (_, selectedIds, target, tappedIds, expectedIds) => {
  const result = selectToRemove({ target, lines: linesById(tappedIds) }, linesById(selectedIds))
  expect(idsAndRefusal(result)).toEqual([expectedIds, undefined])
})

const sameCityLine = line(21, { deliverWay: '[1,3]', merchantId: 3, shopId: 12 })
const overseasLine = line(22, { isOtc: OtcFlag.overseas, deliverWay: '[2]' })
const flashSaleLine = line(30, { activityType: ActivityType.flashSale, shopId: 12 })
const bargainLine = line(31, { activityType: ActivityType.bargain, shopId: 12 })
const teamLine = line(32, { activityType: ActivityType.team, shopId: 12 })
test.each([
  ['ordinary goods', [line(1), line(2)], { ids: '1,2', orderType: OrderType.ordinary, merchantId: 1 }],
  ['same-city goods', [sameCityLine], { ids: '21', orderType: OrderType.timely, merchantId: 3 }],
  [
    'same-city and ordinary goods, with the store of the ordinary ones',
    [sameCityLine, line(1)],
    { ids: '21,1', orderType: OrderType.timely, merchantId: 1 },
  ],
  [
    'same-city and overseas goods',
    [sameCityLine, overseasLine],
    { ids: '21,22', orderType: OrderType.overseas, merchantId: 1 },
  ],
  ['a flash sale', [flashSaleLine], { ids: '30', orderType: OrderType.flashSale, merchantId: 1, shopId: 12 }],
  ['a bargain', [bargainLine], { ids: '31', orderType: OrderType.bargain, merchantId: 1, shopId: 12 }],
  [
    'different activities',
    [flashSaleLine, teamLine],
    { ids: '30,32', orderType: OrderType.mixed, merchantId: 1, shopId: 12 },
  ],
  ['activity and ordinary goods', [line(1), flashSaleLine], { ids: '1,30', orderType: OrderType.mixed, merchantId: 1 }],
])('query parameters of the checkout: %s', (_, lines, query) => expect(checkoutQuery(lines, false)).toEqual(query))

test.each([
  ['items of two stores', [line(1), line(2, { merchantId: 2 })], true],
  ['items of a store and of one of its small shops', [line(1), line(2, { shopId: 12 })], true],
  ['items with an empty and with a missing small shop id', [line(1, { shopId: '' }), line(2)], false],
  ['ordinary goods, and same-city goods from another store', [line(1), sameCityLine], false],
])('%s count as several stores: %s', (_, lines, expected) => expect(hasTooManyStores(lines)).toBe(expected))

test('the cart total is exact to the cent and uses negotiated prices', () => {
  const negotiatedLine = line(1, { price: 19.9, quantity: 3, isBargaining: 1, negotiatePrice: '0.10' })
  expect(cartTotal([negotiatedLine, line(2, { price: 0.2, integral: 50, quantity: 2 })])).toEqual({
    cents: 70,
    points: 100,
  })
})
