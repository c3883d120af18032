import { expect, test } from 'vitest'
import { OfferSide } from '@/types/offers'
import { OfferState } from '@/types/shop'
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

const { buyer, seller } = OfferSide
const { pending, refused } = OfferState
const buyersOffer = { bargainId: 7, bargainType: buyer }
test.each([
  ['the buyer makes the first offer', {}, buyer],
  ["the buyer answers the seller's offer", { bargainId: 7, bargainType: seller, isAgree: pending }, buyer],
  ["the seller answers the buyer's offer", { ...buyersOffer, isAgree: pending, bargainingNo: 2 }, seller],
  ['the buyer makes another offer after a refusal', { ...buyersOffer, isAgree: refused, bargainingNo: 1 }, buyer],
])('%s', (_, latestOffer, side) => expect(offerSide({ id: 1, skuId: 10, salePrice: 100, ...latestOffer })).toBe(side))
