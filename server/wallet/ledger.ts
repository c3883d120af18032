import type { PointsSource } from '../../src/types/points'
import { ApiError } from '../apiError'
import { total } from '../shop/products'

/** Error messages by type of balance. A user has one balance of each type. */
const insufficientBalanceMessages = {
  wallet: '余额不足',
  /** Second balance for purchases, topped up in a store. */
  offline: '线下余额不足',
  points: '积分余额不足',
  /** Settled commissions and small-shop fees of the user, which can be withdrawn. */
  earnings: '可提现金额不足',
}
export type BalanceType = keyof typeof insufficientBalanceMessages

/** A change of one of a user's balances. Amounts are in cents, or in points for the balance `points`. */
export interface Movement {
  /**
   * `reward`: a commission, or points that the user has earned. `shopFee`: the share of a small shop's owner in a sale.
   */
  kind: 'recharge' | 'purchase' | 'refund' | 'reward' | 'shopFee' | 'withdrawal' | 'failedWithdrawal'
  title: string
  /** Negative when the balance decreases. */
  change: number
  /** Part of a recharge that is a bonus. */
  bonus?: number
  /** Id of the order or payment, or number of the recharge card. */
  reference?: string
  /** Points only: the reason for the change. */
  source?: PointsSource
  time: Date
}

export interface MovementWithBalance extends Movement {
  /** Balance after the movement. */
  balance: number
}

/**
 * All movements of money and points. Balances are the sums of the movements and never stored, so they always match the
 * lists.
 */
export class Ledger {
  private readonly movements = new Map<string, Movement[]>()

  private of = (balanceType: BalanceType, userId: number) => this.movements.get(`${balanceType} ${userId}`) ?? []
  balance = (balanceType: BalanceType, userId: number) =>
    total(this.of(balanceType, userId).map(({ change }) => change))

  /** Returns the movements of a balance, newest first. */
  history(balanceType: BalanceType, userId: number): MovementWithBalance[] {
    let balance = 0
    return [...this.of(balanceType, userId)]
      .sort((a, b) => a.time.getTime() - b.time.getTime())
      .map((movement) => ({ ...movement, balance: (balance += movement.change) }))
      .reverse()
  }

  /** Amount paid for an order from this balance, minus refunds. Rewards that the order has earned don't count. */
  spentOn = (balanceType: BalanceType, userId: number, orderId: number) =>
    -total(
      this.of(balanceType, userId)
        .filter(({ reference, kind }) => reference === String(orderId) && kind !== 'reward')
        .map(({ change }) => change),
    )

  checkBalance(balanceType: BalanceType, userId: number, amount: number) {
    if (amount > this.balance(balanceType, userId)) throw new ApiError(insufficientBalanceMessages[balanceType])
  }

  /** Adds a movement. Throws if the balance would become negative. */
  book(balanceType: BalanceType, userId: number, movement: Omit<Movement, 'time'>, time = new Date()) {
    if (!movement.change) return
    this.checkBalance(balanceType, userId, -movement.change)
    this.movements.set(`${balanceType} ${userId}`, [...this.of(balanceType, userId), { ...movement, time }])
  }
  recharge(userId: number, reference: string, amount: number, bonus = 0, time?: Date) {
    const title = bonus ? '余额充值（含赠送）' : '余额充值'
    this.book('wallet', userId, { kind: 'recharge', title, reference, change: amount + bonus, bonus }, time)
  }
}
