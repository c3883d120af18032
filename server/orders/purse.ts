import { Refusal } from '../answer'

/** How much each user has of something: points, or cents that were paid in at a store. */
export class Purse {
  private readonly amounts = new Map<number, number>()

  /** `missing` is what users are told who have too little. */
  constructor(private readonly missing: string) {}

  of = (user: number) => this.amounts.get(user) ?? 0

  /** A number below 0 takes out. */
  add(user: number, amount: number) {
    const left = this.of(user) + amount
    if (left < 0) throw new Refusal(this.missing)
    this.amounts.set(user, left)
  }
}
