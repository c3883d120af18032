import { expect, test } from 'vitest'
import { AppraisalType } from '@/types/checkout'
import { OfferState, OtcFlag, ShippingOption, type ProductDetail } from '@/types/shop'
import { buyLabel, offerLabel, offerObstacle, OFFER_PENDING_MESSAGE } from './buying'
import { commission } from '@/shop/productTexts'
import { gradeText, memberPricing, serviceLabels } from './productFacts'

const availableProduct: ProductDetail = {
  id: 1,
  title: '潮汐邮局',
  pic: '',
  images: [],
  detail: '',
  salePrice: 328,
  actualPrice: 328,
  stock: 3,
  state: 1,
  count: 0,
  skuId: 10,
  isCollect: false,
  isPeriphery: 0,
  categoryNames: [],
  negotiateState: OfferState.open,
  isJoinShop: false,
}

test.each<[string, Partial<ProductDetail>]>([
  ['立即购买', {}],
  ['预约下单', { isOtc: OtcFlag.prescription }],
  ['已售罄', { stock: 0, state: 0, isOtc: OtcFlag.prescription }],
  ['已下架', { state: 2 }],
  ['已下架', { salePrice: 0 }],
])('the buy button shows %s for a product with %o', (label, fields) =>
  expect(buyLabel({ ...availableProduct, ...fields })).toBe(label),
)

test.each<[string | undefined, Partial<ProductDetail>]>([
  ['商品已售罄', { stock: 0, state: 0, userId: 7 }],
  ['商品已下架', { state: 0, userId: 7 }],
  ['自己不能议价自己的商品', { userId: '7', negotiateState: OfferState.closed }],
  ['此商品未开启议价', { negotiateState: OfferState.closed }],
  ['议价被拒绝，不能再议价', { negotiateState: OfferState.refused }],
  [undefined, { negotiateState: OfferState.refused, isBargain: true }],
  ['议价已被同意，可以直接购买', { negotiateState: OfferState.agreed }],
  [OFFER_PENDING_MESSAGE, { negotiateState: OfferState.pending }],
  [undefined, { userId: 8 }],
])("the reason why user 7 can't make an offer is %s for a product with %o", (reason, fields) =>
  expect(offerObstacle({ ...availableProduct, ...fields }, 7)).toBe(reason),
)

test.each([
  [OfferState.open, '议价'],
  [OfferState.refused, '已拒绝'],
])('in offer state %i the offer button shows %s', (negotiateState, label) =>
  expect(offerLabel({ negotiateState })).toBe(label),
)

test.each([
  [328, null, undefined],
  [328, '298', { price: '298', saving: '30.00' }],
  [308.2, 298, { price: 308.2, saving: '19.80' }],
  [328, 328, { price: 328, saving: '0.00' }],
])(
  "with the sale price 328, the user's own price %s and the member price %s, the member offer is %o",
  (actualPrice, membersPrice, pricing) =>
    expect(memberPricing({ salePrice: 328, actualPrice, membersPrice })).toEqual(pricing),
)

const { collect, ordinary, express } = ShippingOption
const { defects, both } = AppraisalType
test.each([
  [{ isPostage: 1, expressCompany: express }, ['顺丰包邮']],
  [{ isPostage: 1, expressCompany: collect, isSellerFreight: 1, appraisalType: defects }, ['普快包邮', '瑕疵鉴定']],
  [
    { expressCompany: collect, postMoney: 12, isSellerFreight: 1, appraisalType: both },
    ['顺丰到付', '瑕疵鉴定', '真伪鉴定'],
  ],
  [{ expressCompany: ordinary, postMoney: 8, appraisalType: both }, ['普通快递，运费8元']],
  [{}, []],
] as const)('lists shipping and appraisal services for %o', (terms, texts) =>
  expect(serviceLabels(terms)).toEqual(texts),
)

test('the user gets `twoCommission` if `isMeCommission` is 1, otherwise `oneCommission`', () => {
  const commissions = [undefined, 1, '1'].map((isMeCommission) =>
    commission({ ...availableProduct, isMeCommission, oneCommission: 5, twoCommission: 9 }),
  )
  expect(commissions).toEqual([5, 9, 9])
})

test('vinyl records have their own explanation of the grade', () => {
  const productToLibrary = { coatRatingContent: 'CD', coatRatingContentOne: '黑胶' }
  const texts = ['CD', '黑胶套装'].map((name) =>
    gradeText({ ...availableProduct, productToLibrary, categoryNames: [{ name, pName: '唱片' }] }, 'coat'),
  )
  expect(texts).toEqual(['CD', '黑胶'])
})
