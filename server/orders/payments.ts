import { randomUUID } from 'node:crypto'
import { ApiError } from '../apiError'

/** Amount that a user has to pay, for example for an order. */
export interface Debt {
  id: string
  payerId: number
  title: string
  /** In cents. 0 if balances cover everything; the server then settles the payment itself. */
  amount: number
  /** Simulates a delay: number of `checkPayment` calls that return false before the server settles the payment. */
  pendingCheckCount?: number
  onPaid?: () => void
}

interface StoredDebt extends Debt {
  isPaid: boolean
  /** The user has started a payment that the server settles itself. `checkPayment` completes it. */
  isSettling?: boolean
  /** The order was cancelled before it was paid. */
  isCancelled?: boolean
  /** Latest unfinished payment attempt. The cashier and the payment sheet identify it by its ticket. */
  attempt?: { ticket: string; startedAt: number }
}

/** Time for which a payment attempt blocks others. */
const ATTEMPT_LOCK_MS = 30_000

export class Payments {
  private readonly debts = new Map<string, StoredDebt>()
  private lastNumber = 100_000

  addDebt({ id = `P${++this.lastNumber}`, ...debt }: Omit<Debt, 'id'> & { id?: string }): string {
    this.debts.set(id, { ...debt, id, isPaid: false })
    return id
  }

  cancelDebt(id: string) {
    const debt = this.debts.get(id)
    if (debt) Object.assign(debt, { isCancelled: true, attempt: undefined })
  }

  findDebt(payerId: number, id: string): StoredDebt {
    const debt = this.debts.get(id)
    if (debt?.payerId !== payerId) throw new ApiError('订单不存在')
    return debt
  }

  hasOpenAttempt = ({ attempt }: StoredDebt) =>
    attempt !== undefined && Date.now() - attempt.startedAt < ATTEMPT_LOCK_MS

  /** Returns the attempt's ticket. That of an earlier attempt becomes invalid. */
  startAttempt(debt: StoredDebt): string {
    debt.attempt = { ticket: randomUUID(), startedAt: Date.now() }
    return debt.attempt.ticket
  }

  findByTicket = (ticket: string) => [...this.debts.values()].find(({ attempt }) => attempt?.ticket === ticket)

  /** Returns false if the ticket is invalid. */
  endAttempt(ticket: string, isPaid: boolean): boolean {
    const debt = this.findByTicket(ticket)
    if (!debt) return false
    debt.attempt = undefined
    if (isPaid) this.markPaid(debt)
    return true
  }

  /**
   * Returns a function that completes the payment, even if a new attempt has replaced the ticket by then. It does
   * nothing if the debt has been paid or cancelled in the meantime.
   */
  prepareCompletion(ticket: string): () => void {
    const debt = this.findByTicket(ticket)
    return () => {
      if (debt && !debt.isPaid && !debt.isCancelled) this.markPaid(debt)
    }
  }

  /** Returns whether the debt is paid. Completes payments that the server settles itself. */
  checkPayment(debt: StoredDebt): boolean {
    if (debt.isSettling && !debt.isPaid && !debt.isCancelled) {
      if (debt.pendingCheckCount) debt.pendingCheckCount--
      else this.markPaid(debt)
    }
    return debt.isPaid
  }

  private markPaid(debt: StoredDebt) {
    Object.assign(debt, { isPaid: true, attempt: undefined })
    debt.onPaid?.()
  }
}
