import { dateText } from '../time'

interface Visit {
  product: number
  /** As 2026-03-09. */
  day: string
}

/** The goods at which people have looked: each once a day, the latest first. */
export class Visits {
  private readonly visits = new Map<number, Visit[]>()

  of = (user: number) => this.visits.get(user) ?? []

  add(user: number, product: number, time = new Date()) {
    const visit = { product, day: dateText(time) }
    const others = this.of(user).filter((it) => it.product !== product || it.day !== visit.day)
    this.visits.set(user, [visit, ...others])
  }
}
