import type { Id } from '../../src/types/account'
import type { IdentResult } from '../../src/types/order'
import type { DeliveryMode } from '../../src/types/shop'
import { Refusal } from '../answer'
import type { Goods } from '../shop/products'
import { type Row, Table } from '../table'

/** Goods as they were when they were bought. */
export interface OrderedLine {
  goods: Row<Goods>
  skuId: number
  values: string[]
  /** What one has cost, in cents. */
  price: number
  quantity: number
  result?: IdentResult
}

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

/** The goods of one supplier. */
export interface Parcel {
  id: number
  supplierId: number
  /** See ShipmentState. */
  state: number
  shippedAt?: Date
  /** How fast it travels: the minutes from one track line to the next. */
  pace?: number
}

export interface ShopOrder {
  userId: number
  /** See OrderState. */
  state: number
  /** Instead of the usual name of the state. */
  stateName?: string
  mode: DeliveryMode
  orderType: number
  isAppraisal: number
  lines: OrderedLine[]
  parcels: Parcel[]
  amounts: Amounts
  couponIds: number[]
  merchantId: number
  shopId?: number
  name: string
  phone: string
  address: string
  note: string
  createDate: Date
  payTime?: Date
  deliverTime?: Date
  /** The pickup code. */
  code?: string
  isReminded?: boolean
  isEvaluated?: boolean
  /** The buyer has taken it off the list. */
  isHidden?: boolean
  /** The buyer has to accept or refuse what the appraisal has found. */
  isOperate?: boolean
}

/** What a buyer wants back of an order, or has given up wanting. */
export interface Refund {
  userId: number
  orderId: number
  /** See OrderRefund. */
  refundType: number
  refundState: number
  createDate: Date
}

/** Parcels are numbered within their orders. */
const PARCELS = 10
export const parcelId = (order: number, index: number) => order * PARCELS + index + 1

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
  /** A user's order by one of its parcels. */
  ofParcel(user: number, parcel: number): { order: Row<ShopOrder>; parcel: Parcel } {
    const order = this.own(user, Math.floor(parcel / PARCELS))
    const found = order.parcels.find(({ id }) => id === parcel)
    if (!found) throw new Refusal('该包裹不存在')
    return { order, parcel: found }
  }

  /** Changes some fields of an order. */
  change(id: number, fields: Partial<ShopOrder>): Row<ShopOrder> {
    const { id: _id, ...order } = this.get(id)
    return this.put(id, { ...order, ...fields })
  }
}
