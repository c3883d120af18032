import type { Invoice } from '../../src/types/invoice'
import type { AnyState } from '../../src/orders/orderPhases'
import type { IdentResult, OrderState } from '../../src/types/order'
import type { DeliveryMode } from '../../src/types/shop'
import type { Goods } from '../shop/products'
import type { Row } from '../table'
import type { Parcel, Pieces } from './parcels'
import type { Refund } from './refunds'

/** Goods as they were when they were bought. */
export interface OrderedLine {
  id: number
  goods: Row<Goods>
  skuId: number
  values: string[]
  /** What one has cost, in cents. */
  price: number
  quantity: number
  /** In which activity it was bought. */
  activityId?: number
  result?: IdentResult
}

/** The line from which pieces come. */
export const lineOf = ({ lines }: Pick<ShopOrder, 'lines'>, { lineId }: Pieces) =>
  lines.find(({ id }) => id === lineId)!

/** In cents; the points of a points order aside. */
export interface Amounts {
  goods: number
  post: number
  appraisalPost: number
  defects: number
  authenticity: number
  discount: number
  wallet: number
  offline: number
  points: number
  /** What is left to pay. */
  due: number
}

/** All that the buyer has paid, balances too. */
export const paidFor = ({ amounts: { due, wallet, offline } }: Pick<ShopOrder, 'amounts'>) => due + wallet + offline

export interface ShopOrder {
  userId: number
  /** It is worked out at each change. */
  state: AnyState
  /** What keeps its parcels from moving: it is unpaid, waits for a prescription, was cancelled. */
  halt?: OrderState
  mode: DeliveryMode
  orderType: number
  isAppraisal: number
  lines: OrderedLine[]
  /** From the payment on. */
  parcels: Parcel[]
  refunds: Refund[]
  amounts: Amounts
  couponIds: number[]
  merchantId: number
  shopId?: number
  /** The version that the operator buys for the user. */
  recordLibraryId?: number
  /** The bargain or the team in which it was bought. */
  partyId?: number
  /** Why the doctor has refused the prescription. */
  reasons?: string
  /** Who earns by it because they have brought the buyer, or whoever did. */
  promoters: { direct?: number; indirect?: number }
  name: string
  phone: string
  address: string
  note: string
  createDate: Date
  payTime?: Date
  /** The pickup code. */
  code?: string
  isReminded?: boolean
  isEvaluated?: boolean
  /** The seller has said something about the buyer. */
  isBuyerRated?: boolean
  /** Absent when none was asked for. */
  invoice?: Pick<Invoice, 'title' | 'state' | 'content'>
  /** The buyer has taken it off the list, and these suppliers off theirs. */
  isHidden?: boolean
  hiddenFrom?: number[]
}

/** Lines, parcels and refunds are numbered within their orders. */
export const PARTS = 100
export const partId = (order: number, index: number) => order * PARTS + index + 1
