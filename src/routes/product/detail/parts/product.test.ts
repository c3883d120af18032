import { expect, test } from 'vitest'
import type { ProductDetail } from '@/types/shop'
import { buyLabel, offerLabel, offerObstacle, OFFER_PENDING } from './buying'
import { commission } from '@/shop/productTexts'
import { gradeText, memberOffer, serviceLabels } from './productFacts'

const goods: ProductDetail = {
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
  negotiateState: 3,
  isJoinShop: false,
}

test.each<[string, Partial<ProductDetail>]>([
  ['立即购买', {}],
  ['预约下单', { isOtc: 1 }],
  ['已售罄', { stock: 0, state: 0, isOtc: 1 }],
  ['已下架', { state: 2 }],
  ['已下架', { salePrice: 0 }],
])('the buy button shows %s for %o', (label, product) => expect(buyLabel({ ...goods, ...product })).toBe(label))

test.each<[string | undefined, Partial<ProductDetail>]>([
  ['商品已售罄', { stock: 0, state: 0, userId: 7 }],
  ['商品已下架', { state: 0, userId: 7 }],
  ['自己不能议价自己的商品', { userId: '7', negotiateState: 4 }],
  ['此商品未开启议价', { negotiateState: 4 }],
  ['议价被拒绝，不能再议价', { negotiateState: 2 }],
  [undefined, { negotiateState: 2, isBargain: true }],
  ['议价已被同意，可以直接购买', { negotiateState: 1 }],
  [OFFER_PENDING, { negotiateState: 0 }],
  [undefined, { userId: 8 }],
])("the reason why user 7 can't make an offer is %s for %o", (reason, product) =>
  expect(offerObstacle({ ...goods, ...product }, 7)).toBe(reason),
)

test('the offer button shows 已拒绝 after the seller has rejected an offer', () =>
  expect([3, 2].map((negotiateState) => offerLabel({ negotiateState } as ProductDetail))).toEqual(['议价', '已拒绝']))

test.each([
  [328, null, undefined],
  [328, '298', { price: '298', saving: '30.00' }],
  [308.2, 298, { price: 308.2, saving: '19.80' }],
  [328, 328, { price: 328, saving: '0.00' }],
])('member offer for a user who pays %s, with the member price %s', (actualPrice, membersPrice, offer) =>
  expect(memberOffer({ salePrice: 328, actualPrice, membersPrice })).toEqual(offer),
)

test.each([
  [{ isPostage: 1, expressCompany: 3 }, ['顺丰包邮']],
  [{ isPostage: 1, expressCompany: 1, isSellerFreight: 1, appraisalType: 1 }, ['普快包邮', '瑕疵鉴定']],
  [{ expressCompany: 1, postMoney: 12, isSellerFreight: 1, appraisalType: 3 }, ['顺丰到付', '瑕疵鉴定', '真伪鉴定']],
  [{ expressCompany: 2, postMoney: 8, appraisalType: 3 }, ['普通快递，运费8元']],
  [{}, []],
] as const)('lists shipping and appraisal services for %o', (terms, texts) =>
  expect(serviceLabels(terms)).toEqual(texts),
)

test('isMeCommission determines the commission, and vinyl records have their own explanation of the grade', () => {
  expect(
    [undefined, 1].map((isMeCommission) =>
      commission({ ...goods, isMeCommission, oneCommission: 5, twoCommission: 9 }),
    ),
  ).toEqual([5, 9])
  const productToLibrary = { coatRatingContent: 'CD', coatRatingContentOne: '黑胶' }
  const texts = ['CD', '黑胶套装'].map((name) =>
    gradeText({ ...goods, productToLibrary, categoryNames: [{ name, pName: '唱片' }] }, 'coat'),
  )
  expect(texts).toEqual(['CD', '黑胶'])
})
