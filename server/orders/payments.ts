import { randomUUID } from 'node:crypto'
import { ApiError } from '../apiError'

/** Amount that a user has to pay. Register it with `addDebt`; `onPaid` is called after the payment. */
export interface Debt {
  id: string
  payer: number
  title: string
  /** In cents. 0 if balances cover everything; the server then settles the payment itself. */
  amount: number
  /** Number of `check` calls that return false before the server settles the payment. */
  earlyChecks?: number
  onPaid?: () => void
}

interface StoredDebt extends Debt {
  isPaid: boolean
  /** The user has started a payment that the server settles itself. `check` completes it. */
  isSettling?: boolean
  /** The order was cancelled before it was paid. */
  isCancelled?: boolean
  /** Payment attempt in progress. The cashier and the payment sheet identify it by its ticket. */
  open?: { ticket: string; since: number }
}

const LOCKED = 30_000

export class Payments {
  private readonly debts = new Map<string, StoredDebt>()
  private numbers = 100_000

  /** Registers a debt and returns its id, which is generated if none is given. */
  addDebt({ id = `P${++this.numbers}`, ...debt }: Omit<Debt, 'id'> & { id?: string }): string {
    this.debts.set(id, { ...debt, id, isPaid: false })
    return id
  }

  /** Cancels a debt, including a payment attempt in progress. */
  withdraw(id: string) {
    const debt = this.debts.get(id)
    if (debt) Object.assign(debt, { isCancelled: true, open: undefined })
  }

  findDebt(payer: number, id: string): StoredDebt {
    const debt = this.debts.get(id)
    if (debt?.payer !== payer) throw new ApiError('订单不存在')
    return debt
  }

  /** Whether a payment attempt is in progress. It blocks new ones for up to 30 seconds. */
  isBusy = ({ open }: StoredDebt) => open !== undefined && Date.now() - open.since < LOCKED

  /** Starts a payment attempt. The ticket of an earlier one becomes invalid. */
  open(debt: StoredDebt): string {
    debt.open = { ticket: randomUUID(), since: Date.now() }
    return debt.open.ticket
  }

  byTicket = (ticket: string) => [...this.debts.values()].find(({ open }) => open?.ticket === ticket)

  /** Ends a payment attempt; returns false if the ticket is invalid. */
  close(ticket: string, isPaid: boolean): boolean {
    const debt = this.byTicket(ticket)
    if (!debt) return false
    debt.open = undefined
    if (isPaid) this.pay(debt)
    return true
  }

  /** Returns a function that completes the payment later, even if a new attempt has replaced the ticket by then. */
  take(ticket: string): () => void {
    const debt = this.byTicket(ticket)
    return () => void (debt && !debt.isPaid && !debt.isCancelled && this.pay(debt))
  }

  /** Returns whether the debt is paid. Completes payments that the server settles itself. */
  check(debt: StoredDebt): boolean {
    if (debt.isSettling && !debt.isPaid && !debt.isCancelled) {
      if (debt.earlyChecks) debt.earlyChecks--
      else this.pay(debt)
    }
    return debt.isPaid
  }

  private pay(debt: StoredDebt) {
    Object.assign(debt, { isPaid: true, open: undefined })
    debt.onPaid?.()
  }
}
