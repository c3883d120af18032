import type { Flag } from '../../src/types/account'
import { RatingBindType, type RatingSummary } from '../../src/types/catalogue'
import { ApiError } from '../apiError'

/** Rating of a catalogue entry, product, seller or buyer. */
export interface Rating {
  id: number
  uid: number
  bindType: RatingBindType
  /** Id of the rated entry, product or user. */
  orderId: number
  /** Only for products, sellers and buyers: the order in whose review the rating was given. */
  reviewedOrderId?: number
  /** 0.5 to 10 for catalogue entries, 1 to 5 for products and users. */
  score: number
  evaluateText: string
  buyShow: string
  isAnonymity: Flag
  createDate: string
}

const roundToOneDecimal = (value: number) => Math.round(value * 10) / 10
export const averageScore = (ratings: readonly Rating[]): number | undefined =>
  ratings.length > 0
    ? roundToOneDecimal(ratings.reduce((sum, { score }) => sum + score, 0) / ratings.length)
    : undefined

export class Ratings {
  /** Ratings by `bindType/orderId`, oldest first. */
  private readonly byTarget: Map<string, readonly Rating[]>
  private lastId: number

  constructor(original?: Ratings) {
    this.byTarget = new Map(original?.byTarget)
    this.lastId = original?.lastId ?? 0
  }

  private all = (bindType: number, orderId: number): readonly Rating[] =>
    this.byTarget.get(`${bindType}/${orderId}`) ?? []
  /** All ratings of an entry, product or user, latest first. */
  of = (bindType: number, orderId: number): Rating[] => [...this.all(bindType, orderId)].reverse()

  /** Ratings given in an order's review, oldest first. */
  ofOrder = (reviewedOrderId: number) =>
    [...this.byTarget.values()]
      .flat()
      .filter((it) => it.reviewedOrderId === reviewedOrderId)
      .sort((a, b) => a.id - b.id)

  add(rating: Omit<Rating, 'id'>): Rating {
    const storedRating = { ...rating, id: ++this.lastId }
    this.byTarget.set(`${rating.bindType}/${rating.orderId}`, [
      ...this.all(rating.bindType, rating.orderId),
      storedRating,
    ])
    return storedRating
  }

  remove(id: number, authorId: number) {
    const rating = [...this.byTarget.values()].flat().find((it) => it.id === id)
    if (!rating) throw new ApiError('该评价不存在或已删除')
    if (rating.uid !== authorId) throw new ApiError('只能删除自己的评价')
    const otherRatings = this.all(rating.bindType, rating.orderId).filter((it) => it !== rating)
    this.byTarget.set(`${rating.bindType}/${rating.orderId}`, otherRatings)
  }

  average = (bindType: number, orderId: number) => averageScore(this.all(bindType, orderId))

  /** Average score and number of authors, in the fields for ratings by the press or by users. */
  summary(bindType: number, orderId: number): RatingSummary {
    const average = this.average(bindType, orderId)
    const raterCount = new Set(this.all(bindType, orderId).map(({ uid }) => uid)).size
    return bindType === RatingBindType.press
      ? { recordAvg: average, recordNo: raterCount }
      : { musicAvg: average, musicNo: raterCount }
  }
}
