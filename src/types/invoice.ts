import type { Id, Money } from './account'

export const InvoiceState = { waiting: 1, issued: 2 } as const

export interface Invoice {
  id: number
  /** To whom it is made out. */
  title: string
  /** See InvoiceState. */
  state: number
  money: Money
  content?: string
}

export type InvoiceQuery = {
  page: number
  limit: number
  title?: string
  state?: number
  /** Those of the last week, month, quarter or year. */
  dateType?: Id
}
