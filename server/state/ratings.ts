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
  /** The oldest first. */
  private readonly byTarget = new Map<string, Rating[]>()
  private lastId = 0

  private all = (bindType: number, orderId: number): readonly Rating[] => this.byTarget.get(`${bindType}/${orderId}`) ?? []
  /** The latest first. */
  of = (bindType: number, orderId: number): Rating[] => [...this.all(bindType, orderId)].reverse()

  add(rating: Omit<Rating, 'id'>): Rating {
    const added = { ...rating, id: ++this.lastId }
    const target = `${rating.bindType}/${rating.orderId}`
    const ratings = this.byTarget.get(target)
    if (ratings) ratings.push(added)
    else this.byTarget.set(target, [added])
    return added
  }

  remove(id: number, author: number) {
    for (const ratings of this.byTarget.values()) {
      const index = ratings.findIndex((it) => it.id === id)
      if (index < 0) continue
      if (ratings[index]!.uid !== author) throw new Refusal('只能删除自己的评价')
      ratings.splice(index, 1)
      return
    }
    throw new Refusal('该评价不存在或已删除')
  }

  /** The average on the ten-point scale; nothing as long as nobody has rated. */
  average(bindType: number, orderId: number): number | undefined {
    const ratings = this.all(bindType, orderId)
    return ratings.length > 0 ? oneDecimal(ratings.reduce((sum, { score }) => sum + score, 0) / ratings.length) : undefined
  }

  summary(bindType: number, orderId: number): RatingSummary {
    const average = this.average(bindType, orderId)
    const raters = new Set(this.all(bindType, orderId).map(({ uid }) => uid)).size
    return bindType === 8 ? { recordAvg: average, recordNo: raters } : { musicAvg: average, musicNo: raters }
  }
}
