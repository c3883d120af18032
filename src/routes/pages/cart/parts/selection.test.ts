import { expect, test } from 'vitest'
import type { CartLine } from '@/types/cart'
import { groupLines, selectToBuy, selectToRemove, type Tap, type SelectionResult } from './selection'
import { cartTotal } from '@/shop/cart/cartTotal'
import { checkoutQuery, hasSeveralStores } from './settlement'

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

const own = [
  line(1),
  line(2, { deliverWay: '[2]' }),
  line(3, { deliverWay: '[1]' }),
  line(4, { activityType: 2, activityState: 1 }),
]
const others = [
  line(5, { supplierId: 2, activityType: 4 }),
  line(6, { supplierId: 2 }),
  line(7, { supplierId: 2, activityType: 4 }),
]
const gone = [
  line(8, { supplierId: 3, store: 0, isInvalid: true }),
  line(9, { supplierId: 3, isInvalid: true }),
  line(10, { supplierId: 3, activityType: 2, activityState: 0 }),
  line(11, { supplierId: 3, deliverWay: undefined }),
  line(12, { supplierId: 3 }),
]
const cart = [...own, ...others, ...gone]
const lines = (ids: number[], from = cart) => ids.map((id) => from.find((it) => it.id === id)!)
const outcome = ({ lines: selectedLines, refusal }: SelectionResult) => [selectedLines.map((it) => it.id), refusal]

const TOGETHER = '暂不支持一起下单'
test.each<
  [
    why: string,
    before: number[],
    on: Tap['target'],
    tapped: number[],
    after: number[],
    refusal?: string,
    from?: CartLine[],
  ]
>([
  ['adds an item that shares a delivery method', [1], 'line', [2], [1, 2]],
  ['refuses an item without a delivery method common to all', [1, 2], 'line', [3], [1, 2], TOGETHER],
  ['selects nothing in a group if one of its items is refused', [], 'group', [1, 3, 2], [], TOGETHER],
  ['refuses to combine other items with one that has no delivery method', [11], 'line', [12], [11], TOGETHER],
  ['replaces the selection with an item of another supplier', [1, 2], 'line', [6], [6]],
  ['clears the selection even if the items of another supplier are refused', [1], 'group', [5, 6], [], TOGETHER],
  ['refuses a sold-out item', [1], 'line', [8], [1], '商品8商品已售罄'],
  ['refuses an item that is no longer sold', [1], 'line', [9], [1], '商品9商品已下架或失效'],
  ['refuses an item whose activity has ended', [1], 'line', [10], [1], '商品10活动已结束'],
  ['refuses to select all items of several suppliers', [1], 'all', [1, 2, 5], [1], '门店与门店之间不能一起下单'],
  ['refuses to select all items if the first one is sold out', [], 'all', [8, 1], [], '商品8商品已售罄'],
  ['refuses to mix activity and ordinary items if the cart has one supplier', [1], 'line', [4], [1], TOGETHER, own],
  ['mixes activity and ordinary items one by one if the cart has several suppliers', [1], 'line', [4], [1, 4]],
  ['refuses a group that mixes activity and ordinary items', [], 'group', [5, 6, 7], [], TOGETHER],
])('selecting items to buy: %s', (_, before, target, tapped, after, refusal, from = cart) =>
  expect(outcome(selectToBuy({ target, lines: lines(tapped) }, lines(before), groupLines(from)))).toEqual([
    after,
    refusal,
  ]),
)

test.each<[why: string, before: number[], on: Tap['target'], tapped: number[], after: number[]]>([
  ["adds a group whose items can't be bought together", [1], 'group', own.map((it) => it.id), [1, 2, 3, 4]],
  ['replaces the selection with an item of another supplier', [1], 'line', [8], [8]],
  ['adds a group of unavailable items of another supplier', [1], 'group', [8, 9], [1, 8, 9]],
  ['adds all items of several suppliers', [1], 'all', [1, 5, 8], [1, 5, 8]],
  ['adds an item if its supplier is already selected', [1, 5, 8], 'line', [9], [1, 5, 8, 9]],
])('selecting items to delete: %s', (_, before, target, tapped, after) =>
  expect(outcome(selectToRemove({ target, lines: lines(tapped) }, lines(before)))).toEqual([after, undefined]),
)

const sameCityLine = line(21, { deliverWay: '[1,3]', merchantId: 3, shopId: 12 })
const overseas = line(22, { isOtc: 5, deliverWay: '[2]' })
const [flash, bargain, team] = ([2, 5, 3] as const).map((activityType, at) =>
  line(30 + at, { activityType, shopId: 12 }),
)
test.each([
  ['ordinary goods', [line(1), line(2)], { ids: '1,2', orderType: 1, merchantId: 1 }],
  ['same-city goods', [sameCityLine], { ids: '21', orderType: 5, merchantId: 3 }],
  [
    'same-city and ordinary goods, with the store of the ordinary ones',
    [sameCityLine, line(1)],
    { ids: '21,1', orderType: 5, merchantId: 1 },
  ],
  ['same-city and overseas goods', [sameCityLine, overseas], { ids: '21,22', orderType: 10, merchantId: 1 }],
  ['a flash sale', [flash!], { ids: '30', orderType: 3, merchantId: 1, shopId: 12 }],
  ['a bargain', [bargain!], { ids: '31', orderType: 7, merchantId: 1, shopId: 12 }],
  ['different activities', [flash!, team!], { ids: '30,32', orderType: 20, merchantId: 1, shopId: 12 }],
  ['activity and ordinary goods', [line(1), flash!], { ids: '1,30', orderType: 20, merchantId: 1 }],
])('query parameters of the checkout: %s', (_, chosen, query) => expect(checkoutQuery(chosen, false)).toEqual(query))

test.each([
  ['two stores', [line(1), line(2, { merchantId: 2 })], true],
  ['a store and one of its small shops', [line(1), line(2, { shopId: 12 })], true],
  ['an empty and a missing small shop id', [line(1, { shopId: '' }), line(2)], false],
  ['same-city goods from another store', [line(1), sameCityLine], false],
])('%s in one checkout, refused: %s', (_, chosen, refused) => expect(hasSeveralStores(chosen)).toBe(refused))

test('calculates exact totals, with negotiated prices', () => {
  const offer = line(1, { price: 19.9, quantity: 3, isBargaining: 1, negotiatePrice: '0.10' })
  expect(cartTotal([offer, line(2, { price: 0.2, integral: 50, quantity: 2 })])).toEqual({ cents: 70, points: 100 })
})
