import type { BalanceLog } from '../../src/types/wallet'
import { timeText } from '../time'

const inCents = (yuan: number) => Math.round(yuan * 100) / 100

/** The balance of each user, as the sum of its movements. */
export class Wallets {
  private readonly movements = new Map<number, BalanceLog[]>()

  /** The latest first. */
  logs = (user: number): BalanceLog[] => this.movements.get(user) ?? []
  balance = (user: number) => this.logs(user)[0]?.currentMoney ?? 0

  book(user: number, movement: Omit<BalanceLog, 'createDate' | 'currentMoney'>, time = new Date()) {
    const currentMoney = inCents(this.balance(user) + movement.changeMoney)
    this.movements.set(user, [{ ...movement, createDate: timeText(time), currentMoney }, ...this.logs(user)])
  }

  /** Books a paid recharge; a bonus comes on top. */
  recharge(user: number, orderId: string, amount: number, bonus = 0, time?: Date) {
    const movement = bonus
      ? { logType: 5, logTypeName: '余额充值（含赠送）', giveMenoy: bonus, actuallyMenoy: amount + bonus }
      : { logType: 6, logTypeName: '余额充值' }
    this.book(user, { ...movement, orderId, changeMoney: amount + bonus }, time)
  }
}
