import { dateText } from '../time'

interface Visit {
  productId: number
  /** For example 2026-03-09. */
  date: string
}

/** Browsing history of each user: one entry per product and day, newest first. */
export class Visits {
  private readonly visits = new Map<number, Visit[]>()

  of = (userId: number) => this.visits.get(userId) ?? []

  add(userId: number, productId: number, time = new Date()) {
    const visit = { productId, date: dateText(time) }
    const otherVisits = this.of(userId).filter((it) => it.productId !== productId || it.date !== visit.date)
    this.visits.set(userId, [visit, ...otherVisits])
  }
}
