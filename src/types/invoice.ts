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
  title?: string
  state?: number
  /** Limits the list to invoices of the last week, month, quarter or year. */
  dateType?: Id
}
