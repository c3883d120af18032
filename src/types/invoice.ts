import type { Id, Money } from './account'

export const InvoiceState = { waiting: 1, issued: 2 } as const

export interface Invoice {
  id: number
  /** Recipient named on the invoice. */
  title: string
  /** One of `InvoiceState`. */
  state: number
  money: Money
  content?: string
}

export type InvoiceQuery = {
  page: number
  limit: number
  /** Text to search for in the recipients. */
  title?: string
  /** One of `InvoiceState`. */
  state?: number
  /** Only invoices of the last week (1), month (2), quarter (3) or year (4). */
  dateType?: Id
}
