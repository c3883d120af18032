import type { Id } from '../../src/types/account'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'
import { type OrderedLine, partId, PARTS, type ShopOrder } from './orders'
import { stateOf } from './orderState'
import type { Parcel } from './parcels'
import type { Refund } from './refunds'

type Placed = Omit<ShopOrder, 'state' | 'lines' | 'parcels' | 'refunds'> & { lines: Omit<OrderedLine, 'id'>[] }
type Changeable = Omit<ShopOrder, 'state'>

/** Stores the orders and derives each order's state on every change. */
export class Orders extends Table<ShopOrder> {
  constructor() {
    super('该订单不存在')
    this.lastId = 20_001_800
  }

  /** Newest first, without the orders that the user has deleted. */
  of = (user: number) =>
    this.all()
      .filter(({ userId, isHidden }) => userId === user && !isHidden)
      .sort((a, b) => b.createDate.getTime() - a.createDate.getTime() || b.id - a.id)

  own(user: number, id: Id): Row<ShopOrder> {
    const order = this.get(Number(id))
    if (order.userId !== user) throw new ApiError('该订单不存在')
    return order
  }
  parcel(id: number): { order: Row<ShopOrder>; parcel: Parcel } {
    const order = this.find(Math.floor(id / PARTS))
    const parcel = order?.parcels.find((it) => it.id === id)
    if (!order || !parcel) throw new ApiError('该包裹不存在')
    return { order, parcel }
  }
  refund(id: number): { order: Row<ShopOrder>; refund: Refund } {
    const order = this.find(Math.floor(id / PARTS))
    const refund = order?.refunds.find((it) => it.id === id)
    if (!order || !refund) throw new ApiError('该售后记录不存在')
    return { order, refund }
  }

  place({ lines, ...fields }: Placed): Row<ShopOrder> {
    const id = this.lastId + 1
    const numbered = lines.map((line, index) => ({ ...line, id: partId(id, index) }))
    return this.save(id, { ...fields, lines: numbered, parcels: [], refunds: [] })
  }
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
