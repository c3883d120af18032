/** What sellers hand in before they can be paid. */
import type { Code, Id } from './account'

/** How far the review of anything that a seller has handed in has come. */
export const SettleStatus = { waiting: 0, passed: 1, refused: 2 } as const

/** The signed-in user as a seller; `state` is a SettleStatus. Buyers learn the name, and the rest when they return goods. */
export interface Supplier {
  /** The `supplierId` of all other papers. */
  id: Id
  name?: string
  phone?: string
  /** Where returns go. */
  address?: string
  supplierContact?: { contactName?: string; contactPhone?: string }
  state: Code
}
/** The same as it is sent; without an `id` it makes the user a seller. */
export type SupplierDraft = {
  id?: Id
  name: string
  phone: string
  refund: { contactName: string; contactPhone: string; address: string }
}
/** What the payment partner needs to know of a seller. */
export interface SettleInfo {
  id: Id
  /** See SettleStatus. */
  settleStatus: Code
  /** 1: the account to which the seller is paid has been opened. */
  accountStatus?: Code
}
/** The application for split payments; `state` is a SettleStatus. */
export interface SplitApplication {
  id: Id
  state: Code
}
