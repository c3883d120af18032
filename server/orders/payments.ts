import { randomUUID } from 'node:crypto'
import { Refusal } from '../refusal'

/** Money that a user has to pay. Whoever sells registers it with `owe`, and hears through `onPaid` that it has come. */
export interface Debt {
  id: string
  payer: number
  title: string
  /** Cents. When nothing is left to pay, because balances cover it, the server settles it by itself. */
  amount: number
  /** How many checks come too early when the server settles it. */
  earlyChecks?: number
  onPaid?: () => void
}

interface Owed extends Debt {
  isPaid: boolean
  /** The server has been asked to settle it. */
  isSettling?: boolean
  /** Nobody wants it any more: what was to be paid for has been cancelled. */
  isWithdrawn?: boolean
  /** The payment under way: the cashier and the payment sheet know it by its ticket. */
  open?: { ticket: string; since: number }
}

const LOCKED = 30_000

export class Payments {
  private readonly debts = new Map<string, Owed>()
  private numbers = 100_000

  /** Registers a debt and gives its id; one without a record of its own is numbered here. */
  owe({ id = `P${++this.numbers}`, ...debt }: Omit<Debt, 'id'> & { id?: string }): string {
    this.debts.set(id, { ...debt, id, isPaid: false })
    return id
  }

  /** Ends a debt, and with it a payment under way. */
  withdraw(id: string) {
    const debt = this.debts.get(id)
    if (debt) Object.assign(debt, { isWithdrawn: true, open: undefined })
  }

  /** What this user owes under an id, paid or not. */
  owedBy(payer: number, id: string): Owed {
    const debt = this.debts.get(id)
    if (debt?.payer !== payer) throw new Refusal('订单不存在')
    return debt
  }

  /** A second payment has to wait for the end of the first one, or half a minute. */
  isBusy = ({ open }: Owed) => open !== undefined && Date.now() - open.since < LOCKED

  /** Begins a payment outside the server; a ticket of an earlier one ends. */
  open(debt: Owed): string {
    debt.open = { ticket: randomUUID(), since: Date.now() }
    return debt.open.ticket
  }

  byTicket = (ticket: string) => [...this.debts.values()].find(({ open }) => open?.ticket === ticket)

  /** Ends an open payment; false when there is none with this ticket. */
  close(ticket: string, isPaid: boolean): boolean {
    const debt = this.byTicket(ticket)
    if (!debt) return false
    debt.open = undefined
    if (isPaid) this.pay(debt)
    return true
  }

  /** Money that is on its way comes, whatever else is opened for the debt meanwhile. The answer lets it come. */
  take(ticket: string): () => void {
    const debt = this.byTicket(ticket)
    return () => void (debt && !debt.isPaid && !debt.isWithdrawn && this.pay(debt))
  }

  /** Whether it is paid by now. */
  check(debt: Owed): boolean {
    if (debt.isSettling && !debt.isPaid && !debt.isWithdrawn) {
      if (debt.earlyChecks) debt.earlyChecks--
      else this.pay(debt)
    }
    return debt.isPaid
  }

  private pay(debt: Owed) {
    Object.assign(debt, { isPaid: true, open: undefined })
    debt.onPaid?.()
  }
}
