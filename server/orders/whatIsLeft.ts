/**
 * What refunds leave of an order, parcel by parcel. Lists, pages, packing, stock, sums and earnings all ask here, so that
 * they agree.
 */
import { total } from '../shop/products'
import type { OrderedLine, ShopOrder } from './orders'
import type { Parcel, Pieces } from './parcels'
import { claims, isPaidBack, type Refund } from './refunds'

type Parts = Pick<ShopOrder, 'parcels' | 'refunds'>

/** A line in a parcel. Its `quantity` is what the buyer gets or keeps: what was paid back is gone. */
export interface Left extends Pieces {
  /** How many there were. */
  bought: number
  /** How many aren't in after-sales. */
  free: number
}

/** It takes the number of the parcel, as what somebody holds of it may have been reckoned down already. */
export function leftOf({ parcels, refunds }: Parts, parcelId: number): Left[] {
  const claimed = claims(refunds)
  const countIn = (requests: Refund[], line: number) =>
    total(
      requests
        .flatMap(({ pieces }) => pieces)
        .filter((it) => it.parcelId === parcelId && it.lineId === line)
        .map(({ quantity }) => quantity),
    )
  const { pieces = [] } = parcels.find(({ id }) => id === parcelId) ?? {}
  return pieces.map(({ lineId, quantity: bought }) => ({
    lineId,
    bought,
    quantity: bought - countIn(claimed.filter(isPaidBack), lineId),
    free: bought - countIn(claimed, lineId),
  }))
}

/** What the buyer gets or keeps, by parcels. Those from which everything was paid back are left out. */
export const remaining = (order: Parts): Parcel[] =>
  order.parcels
    .map((it) => ({ ...it, pieces: leftOf(order, it.id).filter(({ quantity }) => quantity > 0) }))
    .filter(({ pieces }) => pieces.length > 0)

/** What isn't in after-sales, of one parcel or of all. */
export const freePieces = (order: Parts, parcelId?: number): Refund['pieces'] =>
  order.parcels
    .filter(({ id }) => parcelId === undefined || id === parcelId)
    .flatMap(({ id }) => leftOf(order, id).map(({ lineId, free }) => ({ parcelId: id, lineId, quantity: free })))
    .filter(({ quantity }) => quantity > 0)

/** The lines with what the buyer gets or keeps of them. Before the payment there are no parcels, and nothing is gone. */
export function keptLines(order: Parts & Pick<ShopOrder, 'lines'>): OrderedLine[] {
  if (order.parcels.length === 0) return order.lines
  const kept = remaining(order).flatMap(({ pieces }) => pieces)
  const quantityOf = (line: number) =>
    total(kept.filter(({ lineId }) => lineId === line).map(({ quantity }) => quantity))
  return order.lines.map((it) => ({ ...it, quantity: quantityOf(it.id) })).filter(({ quantity }) => quantity > 0)
}
