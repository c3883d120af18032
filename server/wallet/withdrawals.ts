import { Table } from '../table'

interface Withdrawal {
  userId: number
  /** Cents. */
  amount: number
  /** See WithdrawState. */
  state: number
  reason?: string
  time: Date
}

export class Withdrawals extends Table<Withdrawal> {
  constructor() {
    super('该提现记录不存在')
  }
  /** The latest first. */
  of = (user: number) =>
    this.all()
      .filter(({ userId }) => userId === user)
      .reverse()
}
