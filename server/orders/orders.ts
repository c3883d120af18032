import type { Id } from '../../src/types/account'
import type { Invoice } from '../../src/types/invoice'
import type { IdentResult } from '../../src/types/order'
import type { DeliveryMode } from '../../src/types/shop'
import { Refusal } from '../refusal'
import type { Goods } from '../shop/products'
import { type Row, Table } from '../table'
import { stateOf } from './orderState'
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
  /** See OrderState. It is worked out at each change. */
  state: number
  /** What keeps its parcels from moving: it is unpaid, waits for a prescription, was cancelled. A state as well. */
  halt?: number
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
const PARTS = 100
export const partId = (order: number, index: number) => order * PARTS + index + 1

type Placed = Omit<ShopOrder, 'state' | 'lines' | 'parcels' | 'refunds'> & { lines: Omit<OrderedLine, 'id'>[] }
type Changeable = Omit<ShopOrder, 'state'>

export class Orders extends Table<ShopOrder> {
  constructor() {
    super('该订单不存在')
    this.lastId = 20_001_800
  }

  /** The latest first. */
  of = (user: number) =>
    this.all()
      .filter(({ userId, isHidden }) => userId === user && !isHidden)
      .reverse()

  own(user: number, id: Id): Row<ShopOrder> {
    const order = this.get(Number(id))
    if (order.userId !== user) throw new Refusal('该订单不存在')
    return order
  }
  /** A parcel with its order. */
  parcel(id: number): { order: Row<ShopOrder>; parcel: Parcel } {
    const order = this.find(Math.floor(id / PARTS))
    const parcel = order?.parcels.find((it) => it.id === id)
    if (!order || !parcel) throw new Refusal('该包裹不存在')
    return { order, parcel }
  }
  refund(id: number): { order: Row<ShopOrder>; refund: Refund } {
    const order = this.find(Math.floor(id / PARTS))
    const refund = order?.refunds.find((it) => it.id === id)
    if (!order || !refund) throw new Refusal('该售后记录不存在')
    return { order, refund }
  }

  place({ lines, ...fields }: Placed): Row<ShopOrder> {
    const id = this.lastId + 1
    const numbered = lines.map((line, index) => ({ ...line, id: partId(id, index) }))
    return this.save(id, { ...fields, lines: numbered, parcels: [], refunds: [] })
  }
  /** Changes some fields of an order. */
  change(id: number, fields: Partial<Changeable>): Row<ShopOrder> {
    return this.save(id, { ...this.get(id), ...fields })
  }
  changeParcel(id: number, fields: Partial<Parcel>): Row<ShopOrder> {
    const { order } = this.parcel(id)
    return this.change(order.id, { parcels: order.parcels.map((it) => (it.id === id ? { ...it, ...fields } : it)) })
  }
  changeRefund(id: number, fields: Partial<Refund>): Row<ShopOrder> {
    const { order } = this.refund(id)
    return this.change(order.id, { refunds: order.refunds.map((it) => (it.id === id ? { ...it, ...fields } : it)) })
  }

  private save = (id: number, order: Changeable) => this.put(id, { ...order, state: stateOf(order) })
}
