import { dateText } from '../time'

interface Visit {
  product: number
  /** For example 2026-03-09. */
  day: string
}

/** Browsing history of each user: one entry per product and day, newest first. */
export class Visits {
  private readonly visits = new Map<number, Visit[]>()

  of = (user: number) => this.visits.get(user) ?? []

  add(user: number, product: number, time = new Date()) {
    const visit = { product, day: dateText(time) }
    const others = this.of(user).filter((it) => it.product !== product || it.day !== visit.day)
    this.visits.set(user, [visit, ...others])
  }
}
