import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Product } from '@/types/shop'
import {
  deliveryModes,
  isPresale,
  hasSameCityDelivery,
  memberPrices,
  originalPrice,
  productSubtitle,
  productName,
  shippingDeadline,
  deliveryModeNames,
} from './productTexts'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025/03/10 12:00:00') }))
afterEach(() => void vi.useRealTimers())

const star = JSON.stringify([
  { id: 3, starName: '林雾', artist_english_name: 'Lin Wu' },
  { id: 4, starName: '别人' },
])
const goods: Product = {
  id: 1,
  pic: '',
  title: '纪念T恤',
  salePrice: 100,
  actualPrice: 100,
  stock: 3,
  isPeriphery: 0,
  categoryNames: [{ pName: '服饰', name: 'T恤' }, { name: '别的' }],
}
const recordCopy = (fieldMap: Record<string, string>): Product => ({
  ...goods,
  isPeriphery: 1,
  record: { id: 9, title: '潮汐邮局', star, starId: '[3]', fieldMap },
})

test("shows the record's names for a copy of a record, and the product's own title for other products", () => {
  expect(productName(recordCopy({ englishName: 'Tidal Post Office', chineseName: '潮汐' }))).toEqual({
    title: '潮汐邮局',
    otherNames: ['Tidal Post Office'],
  })
  expect(productName(recordCopy({ chineseName: '潮汐' }))).toEqual({ title: '潮汐邮局', otherNames: ['潮汐'] })
  expect(productSubtitle(recordCopy({}))).toBe('林雾/Lin Wu')
  expect([productName(goods), productSubtitle(goods)]).toEqual([{ title: '纪念T恤', otherNames: [] }, '服饰>T恤'])
  expect(productSubtitle({ ...goods, categoryNames: [{ name: '唱片' }] })).toBe('唱片')
  expect(productName({ ...goods, isPeriphery: 1 }).title).toBe('纪念T恤')
})

test.each([
  ['a future date', '2025-03-20 00:00:00', '3月下旬', true, '2025年03月20日前发货'],
  ['a past date', '2025-03-10T00:00:00.000+0800', '3月上旬', false, undefined],
  ['a future date, but no display text', '2025-03-20', undefined, false, '2025年03月20日前发货'],
  ['a display text, but no date', undefined, '3月下旬', true, undefined],
])(
  'presale badge and shipping date of a product with %s',
  (_, estimatedDeliveryTime, estimatedDeliveryTimeStr, isPresaleShown, deadlineText) => {
    const product = { estimatedDeliveryTime, estimatedDeliveryTimeStr }
    expect([isPresale(product), shippingDeadline(product)]).toEqual([isPresaleShown, deadlineText])
  },
)

test('compares prices as amounts, not as strings', () => {
  expect(originalPrice({ salePrice: '98.00', marketPrice: '120.00' })).toBe('120.00')
  expect(originalPrice({ salePrice: '98.00', marketPrice: 98 })).toBeUndefined()
  expect(memberPrices({ salePrice: '100.00', actualPrice: '95.00', membersPrice: '90' })).toEqual(['95.00', '90.00'])
  expect(memberPrices({ salePrice: 100, actualPrice: 95, membersPrice: '95.00' })).toEqual(['95.00'])
  expect(memberPrices({ salePrice: '100.00', actualPrice: '100', membersPrice: null })).toEqual([])
})

test('reads delivery modes from JSON text, which may be missing', () => {
  const withUnknownMode = '["1","3",9]'
  expect(deliveryModeNames(deliveryModes(withUnknownMode))).toEqual(['自提', '同城配送'])
  expect([
    hasSameCityDelivery({ deliverWay: '[1,2,3]' }),
    hasSameCityDelivery({ deliverWay: '[1,2]' }),
    hasSameCityDelivery({}),
  ]).toEqual([true, false, false])
})
