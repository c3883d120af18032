import { dateText } from '../time'

interface Visit {
  productId: number
  /** For example 2026-03-09. */
  date: string
}

/** Browsing history of each user: one entry per product and day, newest first. */
export class Visits {
  private readonly visits = new Map<number, Visit[]>()

  of = (user: number) => this.visits.get(user) ?? []

  add(user: number, productId: number, time = new Date()) {
    const visit = { productId, date: dateText(time) }
    const otherVisits = this.of(user).filter((it) => it.productId !== productId || it.date !== visit.date)
    this.visits.set(user, [visit, ...otherVisits])
  }
}
