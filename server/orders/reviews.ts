import type { Flag } from '../../src/types/account'
import { RatingBindType, type RatingPartDraft, type SysScore } from '../../src/types/catalogue'
import { OrderState } from '../../src/types/order'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import { toRatingResponse } from '../catalogue/ratingResponse'
import type { Rating } from '../catalogue/ratings'
import { supplierOf } from '../shop/suppliers'
import type { Row } from '../table'
import { timeText } from '../time'
import type { World } from '../world'
import type { ShopOrder } from './orders'
import { visibleOrder } from './orderViews'

const { goods, seller, buyer } = RatingBindType
const orderReviewTypes: number[] = [goods, seller, buyer]
/** Whether the submitted parts are about an order. Otherwise they rate a catalogue entry. */
export const isOrderReview = (parts: RatingPartDraft[]) =>
  parts.some(({ bindType }) => orderReviewTypes.includes(Number(bindType)))

/** Returns the user ids of the order's sellers. The shop's own suppliers aren't users. */
const sellersOf = ({ accounts }: Pick<World, 'accounts'>, { lines }: ShopOrder) => [
  ...new Set(lines.flatMap((line) => supplierOf(accounts, line.goods.supplierId).userId ?? [])),
]

/** Returns the part with a numeric score. Throws if it is invalid. */
function checkPart(part: RatingPartDraft): RatingPartDraft {
  const score = Number(part.score)
  if (!Number.isInteger(score) || score < 1 || score > 5) throw new ApiError('请先评分')
  if (part.evaluateText.length > 250) throw new ApiError('评价最多 250 字')
  if (part.buyShow.split(',').length > 3) throw new ApiError('最多上传 3 张图片')
  return { ...part, score }
}

interface Review {
  authorId: number
  parts: RatingPartDraft[]
  isAnonymity?: Flag
  date?: Date
}

/** Saves the buyer's review of the products and their sellers, or a seller's review of the buyer. */
export function saveReview({ orders, ratings, accounts }: World, order: Row<ShopOrder>, review: Review) {
  const { authorId, parts, isAnonymity = 0, date = new Date() } = review
  const addRating = (bindType: RatingBindType, reviewedId: number, { score, evaluateText, buyShow }: RatingPartDraft) =>
    ratings.add({
      uid: authorId,
      bindType,
      // Despite its name, this field contains the id of the reviewed product or user.
      orderId: reviewedId,
      reviewedOrderId: order.id,
      score,
      evaluateText,
      buyShow,
      isAnonymity,
      createDate: timeText(date),
    })
  const partsFor = (type: number) => parts.filter(({ bindType }) => Number(bindType) === type)
  const [sellerPart] = partsFor(seller)
  const [buyerPart] = partsFor(buyer)
  if (buyerPart) {
    addRating(buyer, order.userId, buyerPart)
    return void orders.change(order.id, { buyerRatedBy: [...(order.buyerRatedBy ?? []), authorId] })
  }
  // Two lines can contain the same product, so reviews are matched to lines by position.
  partsFor(goods).forEach((part, index) => order.lines[index] && addRating(goods, order.lines[index].goods.id, part))
  if (sellerPart) {
    const sellerIds = sellersOf({ accounts }, order)
    // 0 stands for the shop, if none of the sellers is a user.
    for (const sellerId of sellerIds.length > 0 ? sellerIds : [0]) addRating(seller, sellerId, sellerPart)
  }
  orders.change(order.id, { isEvaluated: true })
}

/** Saves a review of a completed order. The buyer and each seller can submit one. */
export function saveOrderReview(request: ApiRequest, submitted: RatingPartDraft[]) {
  const authorId = request.requireUser().id
  const order = request.world.orders.get(request.number('orderId'))
  const isBuyer = order.userId === authorId
  if (!isBuyer && !sellersOf(request.world, order).includes(authorId)) throw new ApiError('该订单不存在')
  if (order.state !== OrderState.completed) throw new ApiError('订单完成后才能评价')
  if (isBuyer ? order.isEvaluated : order.buyerRatedBy?.includes(authorId)) throw new ApiError('该订单已经评价过了')
  const requiredType = isBuyer ? seller : buyer
  const isAboutBuyer = ({ bindType }: RatingPartDraft) => Number(bindType) === buyer
  // Buyers review products and sellers; sellers review the buyer.
  const parts = submitted.map(checkPart).filter((part) => isAboutBuyer(part) !== isBuyer)
  if (!parts.some(({ bindType }) => Number(bindType) === requiredType))
    throw new ApiError(isBuyer ? '请对卖家进行评分' : '请对买家进行评分')
  saveReview(request.world, order, { authorId, parts, isAnonymity: request.number('isAnonymity') === 1 ? 1 : 0 })
  return null
}

/** Reviews of products include the product and, if `order` is given, the specifications that were bought. */
export function toReviewResponse(request: ApiRequest, review: Rating, order?: Row<ShopOrder>): SysScore {
  const response = { ...toRatingResponse(request, review), bindType: review.bindType, score: review.score }
  if (review.bindType !== goods) return response
  // In reviews of products, `orderId` contains the id of the product.
  const { id, pic, title } = request.world.products.get(review.orderId)
  const values = order?.lines.find((line) => line.goods.id === id)?.values ?? []
  return { ...response, product: { id, pic, title, skuList: values.map((properties) => ({ properties })) } }
}

/** The reviews of an order. Sellers see only those of their own goods, and only their own review of the buyer. */
export function listOrderReviews(request: ApiRequest): SysScore[] {
  const userId = request.requireUser().id
  const order = visibleOrder(request, 'orderId')
  const isSeller = order.userId !== userId && sellersOf(request.world, order).includes(userId)
  const isVisible = ({ bindType, orderId, uid }: Rating) =>
    bindType === goods ? order.lines.some((line) => line.goods.id === orderId) : bindType !== buyer || uid === userId
  const reviews = request.world.ratings.ofOrder(order.id)
  return (isSeller ? reviews.filter(isVisible) : reviews).map((review) => toReviewResponse(request, review, order))
}
