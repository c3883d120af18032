import { RatingBindType } from '../../src/types/catalogue'
import {
  product_review_statistics,
  product_reviews,
  sysScore_orderScore,
  user_review_statistics,
  user_reviews,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import type { Rating } from '../catalogue/ratings'
import { listOrderReviews, toReviewResponse } from '../orders/reviews'
import type { World } from '../world'

/** Values of the request field `type`, by which the app filters reviews. */
const ReviewLevel = { bad: 1, medium: 2, good: 3 } as const

/** `score` is the number of stars, from one to five. */
function reviewLevel({ score }: Rating): number {
  if (score >= 4) return ReviewLevel.good
  return score >= 3 ? ReviewLevel.medium : ReviewLevel.bad
}

function toReviewPage(request: ApiRequest, reviews: Rating[]) {
  const requestedLevel = request.number('type')
  const matchingReviews = reviews.filter((it) => !requestedLevel || reviewLevel(it) === requestedLevel)
  return { list: request.paginate(matchingReviews).map((review) => toReviewResponse(request, review)) }
}

function toReviewStatistics(reviews: Rating[]) {
  const count = (level: number) => reviews.filter((it) => reviewLevel(it) === level).length
  return {
    ratingAll: reviews.length,
    ratingGood: count(ReviewLevel.good),
    ratingMedium: count(ReviewLevel.medium),
    ratingBad: count(ReviewLevel.bad),
  }
}

/**
 * Returns the reviews that a user has received, newest first. `bindType`, one of `RatingBindType`, selects the reviews
 * of the user's products, or those of the user as a seller or as a buyer.
 */
export function receivedReviews({ ratings, products }: World, userId: number, bindType: number): Rating[] {
  const soldProducts = products.all().filter(({ supplierId }) => supplierId === userId)
  const reviews =
    bindType === RatingBindType.goods
      ? soldProducts.flatMap(({ id }) => ratings.of(RatingBindType.goods, id))
      : ratings.of(bindType, userId)
  return [...reviews].sort((a, b) => b.createDate.localeCompare(a.createDate))
}

export function reviewRoutes({ get }: Endpoints) {
  const requestedProductReviews = (request: ApiRequest, idField: string) =>
    request.world.ratings.of(RatingBindType.goods, request.number(idField))
  const requestedUserReviews = (request: ApiRequest) =>
    receivedReviews(request.world, request.number('userId'), request.number('bindType'))
  get(product_reviews, (request) => toReviewPage(request, requestedProductReviews(request, 'bindId')))
  get(product_review_statistics, (request) => ({
    productRating: request.world.ratings.average(RatingBindType.goods, request.number('productId')) ?? 0,
    ...toReviewStatistics(requestedProductReviews(request, 'productId')),
  }))
  get(user_reviews, (request) => toReviewPage(request, requestedUserReviews(request)))
  get(user_review_statistics, (request) => toReviewStatistics(requestedUserReviews(request)))
  get(sysScore_orderScore, listOrderReviews)
}
