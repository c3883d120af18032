import { product_review_statistics, product_reviews } from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { ratingRow } from '../catalogue/ratingRoutes'
import type { Rating } from '../catalogue/ratings'

/** Reviews of goods are ratings with up to five stars. */
export const GOODS = 1
const [GOOD, MEDIUM, BAD] = [3, 2, 1]
const gradeOf = ({ score }: Rating) => (score >= 4 ? GOOD : score >= 3 ? MEDIUM : BAD)

function reviewRow(asked: Asked, review: Rating) {
  const { id, pic, title } = asked.world.products.get(review.orderId)
  return { ...ratingRow(asked, review), score: review.score, product: { id, pic, title, skuList: [] } }
}

/** What buyers say about a product. */
export function productReviewRoutes({ get }: Endpoints) {
  get(product_reviews, (asked) => {
    const wanted = asked.number('type')
    const reviews = asked.world.ratings
      .of(GOODS, asked.number('bindId'))
      .filter((it) => !wanted || gradeOf(it) === wanted)
    return { list: asked.page(reviews).map((review) => reviewRow(asked, review)) }
  })
  get(product_review_statistics, (asked) => {
    const reviews = asked.world.ratings.of(GOODS, asked.number('productId'))
    const [ratingGood, ratingMedium, ratingBad] = [GOOD, MEDIUM, BAD].map(
      (grade) => reviews.filter((it) => gradeOf(it) === grade).length,
    )
    return {
      productRating: asked.world.ratings.average(GOODS, asked.number('productId')) ?? 0,
      ratingAll: reviews.length,
      ratingGood: ratingGood!,
      ratingMedium: ratingMedium!,
      ratingBad: ratingBad!,
    }
  })
}
