import { Table } from '../table'

interface Withdrawal {
  userId: number
  /** In cents. */
  amount: number
  /** One of `WithdrawState`. */
  state: number
  reason?: string
  time: Date
}

export class Withdrawals extends Table<Withdrawal> {
  constructor() {
    super('该提现记录不存在')
  }
  /** Newest first. */
  of = (userId: number) =>
    this.all()
      .filter((it) => it.userId === userId)
      .reverse()
}
