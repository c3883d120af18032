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

/** Rating type of product reviews, which have one to five stars. */
export const PRODUCT_REVIEW = RatingBindType.goods
const [GOOD, MEDIUM, BAD] = [3, 2, 1]
const gradeOf = ({ score }: Rating) => (score >= 4 ? GOOD : score >= 3 ? MEDIUM : BAD)

function toReviewPage(request: ApiRequest, reviews: Rating[]) {
  const wantedGrade = request.number('type')
  const matchingReviews = reviews.filter((it) => !wantedGrade || gradeOf(it) === wantedGrade)
  return { list: request.paginate(matchingReviews).map((review) => toReviewResponse(request, review)) }
}

function statistics(reviews: Rating[]) {
  const count = (grade: number) => reviews.filter((it) => gradeOf(it) === grade).length
  return {
    ratingAll: reviews.length,
    ratingGood: count(GOOD),
    ratingMedium: count(MEDIUM),
    ratingBad: count(BAD),
  }
}

/**
 * Returns the reviews of one kind that a user has received, newest first. `bindType` selects reviews of their products,
 * of them as a seller, or of them as a buyer.
 */
export function receivedReviews({ ratings, products }: World, userId: number, bindType: number): Rating[] {
  const soldProducts = products.all().filter(({ supplierId }) => supplierId === userId)
  const reviews =
    bindType === PRODUCT_REVIEW
      ? soldProducts.flatMap(({ id }) => ratings.of(PRODUCT_REVIEW, id))
      : ratings.of(bindType, userId)
  return [...reviews].sort((a, b) => b.createDate.localeCompare(a.createDate))
}

export function productReviewRoutes({ get }: Endpoints) {
  const ofProduct = (request: ApiRequest, field: string) =>
    request.world.ratings.of(PRODUCT_REVIEW, request.number(field))
  const ofUser = (request: ApiRequest) =>
    receivedReviews(request.world, request.number('userId'), request.number('bindType'))
  get(product_reviews, (request) => toReviewPage(request, ofProduct(request, 'bindId')))
  get(product_review_statistics, (request) => ({
    productRating: request.world.ratings.average(PRODUCT_REVIEW, request.number('productId')) ?? 0,
    ...statistics(ofProduct(request, 'productId')),
  }))
  get(user_reviews, (request) => toReviewPage(request, ofUser(request)))
  get(user_review_statistics, (request) => statistics(ofUser(request)))
  get(sysScore_orderScore, listOrderReviews)
}
