import { Table } from '../table'

interface Withdrawal {
  userId: number
  /** In cents. */
  amount: number
  /** One of `WithdrawState`. */
  state: number
  /** Why the withdrawal was refused. */
  reason?: string
  time: Date
}

export class Withdrawals extends Table<Withdrawal> {
  constructor() {
    super('该提现记录不存在')
  }
  /** The user's withdrawals, newest first. */
  of = (userId: number) =>
    this.all()
      .filter((it) => it.userId === userId)
      .reverse()
}
