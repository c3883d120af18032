import type { Flag } from '../../src/types/account'
import type { RatingBindType, RatingSummary } from '../../src/types/catalogue'
import { Refusal } from '../answer'

/** One rating of a catalogue entry, its score and its text together. */
export interface Rating {
  id: number
  uid: number
  bindType: RatingBindType
  /** The rated entry. */
  orderId: number
  /** From 0.5 to 10. */
  score: number
  evaluateText: string
  buyShow: string
  isAnonymity: Flag
  createDate: string
}

const oneDecimal = (value: number) => Math.round(value * 10) / 10

export class Ratings {
  private readonly byTarget = new Map<string, Rating[]>()
  private lastId = 0

  /** The latest first. */
  of = (bindType: number, orderId: number): readonly Rating[] => this.byTarget.get(`${bindType}/${orderId}`) ?? []

  add(rating: Omit<Rating, 'id'>): Rating {
    const added = { ...rating, id: ++this.lastId }
    this.byTarget.set(`${rating.bindType}/${rating.orderId}`, [added, ...this.of(rating.bindType, rating.orderId)])
    return added
  }

  remove(id: number, author: number) {
    for (const [target, ratings] of this.byTarget) {
      const rating = ratings.find((it) => it.id === id)
      if (!rating) continue
      if (rating.uid !== author) throw new Refusal('只能删除自己的评价')
      return this.byTarget.set(target, ratings.filter((it) => it !== rating))
    }
    throw new Refusal('该评价不存在或已删除')
  }

  /** The average on the ten-point scale; nothing as long as nobody has rated. */
  average(bindType: number, orderId: number): number | undefined {
    const ratings = this.of(bindType, orderId)
    return ratings.length > 0 ? oneDecimal(ratings.reduce((sum, { score }) => sum + score, 0) / ratings.length) : undefined
  }

  summary(bindType: number, orderId: number): RatingSummary {
    const average = this.average(bindType, orderId)
    const raters = new Set(this.of(bindType, orderId).map(({ uid }) => uid)).size
    return bindType === 8 ? { recordAvg: average, recordNo: raters } : { musicAvg: average, musicNo: raters }
  }
}
