import { expect, test } from 'vitest'
import { RatingBindType, RatingScoreType } from '../../src/types/catalogue'
import { OrderState } from '../../src/types/order'
import { createWorld } from '../createWorld'
import { ApiRequest } from '../endpoints'
import { listOrderReviews, saveOrderReview } from './reviews'
import { addSampleOrder } from './samples/sampleOrder'

test('each seller of an order can review the buyer once, and reads only the own review', () => {
  const world = createWorld()
  const buyer = world.accounts.findOrCreateByMobile('13900000001')
  const copiesOfTwoSellers = [1010, 1011]
  const receiver = { name: '好友', phone: '13900000001', address: '上海市示例路 1 号' }
  const sample = { state: OrderState.completed, daysAgo: 9, productIds: copiesOfTwoSellers }
  addSampleOrder(world, buyer, receiver, sample)
  const orderId = world.orders.of(buyer.id)[0]!.id

  for (const productId of copiesOfTwoSellers) {
    const { supplierId } = world.products.get(productId)
    const seller = { ...world.accounts.byId(supplierId)!, supplierId }
    const evaluateText = `买家很爽快 ${seller.id}`
    const part = { bindId: 0, bindType: RatingBindType.buyer, scoreType: RatingScoreType.buyer, score: 5, buyShow: '' }
    const request = new ApiRequest(world, seller, '', { orderId })
    const review = () => saveOrderReview(request, [{ ...part, evaluateText }])
    review()
    expect(review).toThrow('该订单已经评价过了')
    expect(listOrderReviews(request)).toMatchObject([{ evaluateText }])
  }
})
