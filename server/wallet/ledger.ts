import type { PointsSource } from '../../src/types/points'
import { Refusal } from '../refusal'
import { total } from '../shop/products'

/** What people have here, and what they are told who have too little of it. Money is in cents. */
const purses = {
  wallet: '余额不足',
  offline: '线下余额不足',
  points: '积分余额不足',
  /** Settled commissions that can be withdrawn. */
  earnings: '可提现金额不足',
}
export type Purse = keyof typeof purses

export interface Movement {
  /**
   * Paid in, spent on an order, come back from it, earned by a recommendation, or by a small shop, paid out, and back as it
   * couldn't be.
   */
  kind: 'recharge' | 'purchase' | 'returned' | 'reward' | 'shopFee' | 'withdrawal' | 'withdrawalBack'
  /** What the owner reads of it. */
  title: string
  /** Below 0 when it leaves the purse. */
  change: number
  /** How much of a recharge is a gift. */
  bonus?: number
  /** The order or the payment behind it. */
  reference?: string
  /** For what points were given; see PointsSource. */
  source?: PointsSource
  time: Date
}

/** Each movement of money and points. What somebody has is the sum of them, so balances and lists can't disagree. */
export class Ledger {
  private readonly movements = new Map<string, Movement[]>()

  private of = (purse: Purse, user: number) => this.movements.get(`${purse} ${user}`) ?? []
  balance = (purse: Purse, user: number) => total(this.of(purse, user).map(({ change }) => change))

  /** The latest first, each with the balance after it. */
  history(purse: Purse, user: number): (Movement & { balance: number })[] {
    let balance = 0
    return [...this.of(purse, user)]
      .sort((a, b) => a.time.getTime() - b.time.getTime())
      .map((movement) => ({ ...movement, balance: (balance += movement.change) }))
      .reverse()
  }

  /** What an order has taken and not given back. What it has earned is another matter. */
  spentOn = (purse: Purse, user: number, order: number) =>
    -total(
      this.of(purse, user)
        .filter(({ reference, kind }) => reference === String(order) && kind !== 'reward')
        .map(({ change }) => change),
    )

  /** Refuses what isn't there. */
  check(purse: Purse, user: number, wanted: number) {
    if (wanted > this.balance(purse, user)) throw new Refusal(purses[purse])
  }

  book(purse: Purse, user: number, movement: Omit<Movement, 'time'>, time = new Date()) {
    if (!movement.change) return
    this.check(purse, user, -movement.change)
    this.movements.set(`${purse} ${user}`, [...this.of(purse, user), { ...movement, time }])
  }
  /** Books a paid recharge of the wallet; a bonus comes on top. */
  recharge(user: number, reference: string, amount: number, bonus = 0, time?: Date) {
    const title = bonus ? '余额充值（含赠送）' : '余额充值'
    this.book('wallet', user, { kind: 'recharge', title, reference, change: amount + bonus, bonus }, time)
  }
}
