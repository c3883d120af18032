import { expect, test } from 'vitest'
import { offerSide, priceProblem } from './offers'

test.each([
  ['', '请输入你的价格'],
  ['1.2.3', '请输入正确的价格'],
  ['-5', '请输入正确的价格'],
  ['100.009', '你输入的价格高于商品本来价格，请确认输入的价格是否正确'],
  ['12.345', '请输入两位小数的价格'],
  ['12.340', '请输入两位小数的价格'],
  ['12.', undefined],
  ['0', undefined],
  ['100.00', undefined],
])('validates the offer "%s" for a product at 100 yuan: %s', (price, message) =>
  expect(priceProblem(price, '100')).toBe(message),
)

test.each([
  ['a first offer', {}, 1],
  ["an answer to the seller's offer", { bargainId: 7, bargainType: 2, isAgree: 0 }, 1],
  ["an answer to the buyer's pending offer", { bargainId: 7, bargainType: 1, isAgree: 0, bargainingNo: 2 }, 2],
  ['a new offer after a refusal', { bargainId: 7, bargainType: 1, isAgree: 2, bargainingNo: 1 }, 1],
])('attributes a price offer to the buyer (1) or the seller (2): %s', (_, offer, side) =>
  expect(offerSide({ id: 1, skuId: 10, salePrice: 100, ...offer })).toBe(side),
)
