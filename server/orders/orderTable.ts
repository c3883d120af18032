import type { Id } from '../../src/types/account'
import { ApiError } from '../apiError'
import { type Row, Table } from '../table'
import { type OrderedLine, createPartId, IDS_PER_ORDER, type ShopOrder } from './orders'
import { stateOf } from './orderState'
import type { Parcel } from './parcels'
import type { Refund } from './refunds'

type NewOrder = Omit<ShopOrder, 'state' | 'lines' | 'parcels' | 'refunds'> & { lines: Omit<OrderedLine, 'id'>[] }
type StoredFields = Omit<ShopOrder, 'state'>

/** Stores the orders and derives each order's state on every change. */
export class Orders extends Table<ShopOrder> {
  constructor() {
    super('该订单不存在')
    // Order numbers have eight digits. Keep this value: the page of links contains the numbers of some sample orders.
    this.lastId = 20_001_800
  }

  /** Returns a buyer's orders, newest first, without those that the buyer has deleted. */
  of = (buyerId: number) =>
    this.all()
      .filter(({ userId, isDeletedByBuyer }) => userId === buyerId && !isDeletedByBuyer)
      .sort((a, b) => b.createDate.getTime() - a.createDate.getTime() || b.id - a.id)

  getOwn(buyerId: number, id: Id): Row<ShopOrder> {
    const order = this.get(Number(id))
    if (order.userId !== buyerId) throw new ApiError('该订单不存在')
    return order
  }
  getParcel(id: number): { order: Row<ShopOrder>; parcel: Parcel } {
    const order = this.find(Math.floor(id / IDS_PER_ORDER))
    const parcel = order?.parcels.find((it) => it.id === id)
    if (!order || !parcel) throw new ApiError('该包裹不存在')
    return { order, parcel }
  }
  getRefund(id: number): { order: Row<ShopOrder>; refund: Refund } {
    const order = this.find(Math.floor(id / IDS_PER_ORDER))
    const refund = order?.refunds.find((it) => it.id === id)
    if (!order || !refund) throw new ApiError('该售后记录不存在')
    return { order, refund }
  }

  place({ lines, ...fields }: NewOrder): Row<ShopOrder> {
    const id = this.lastId + 1
    const numberedLines = lines.map((line, index) => ({ ...line, id: createPartId(id, index) }))
    return this.save(id, { ...fields, lines: numberedLines, parcels: [], refunds: [] })
  }
  change(id: number, fields: Partial<StoredFields>): Row<ShopOrder> {
    return this.save(id, { ...this.get(id), ...fields })
  }
  changeParcel(id: number, fields: Partial<Parcel>): Row<ShopOrder> {
    const { order } = this.getParcel(id)
    return this.change(order.id, { parcels: order.parcels.map((it) => (it.id === id ? { ...it, ...fields } : it)) })
  }
  changeRefund(id: number, fields: Partial<Refund>): Row<ShopOrder> {
    const { order } = this.getRefund(id)
    return this.change(order.id, { refunds: order.refunds.map((it) => (it.id === id ? { ...it, ...fields } : it)) })
  }

  private save = (id: number, order: StoredFields) => this.put(id, { ...order, state: stateOf(order) })
}
