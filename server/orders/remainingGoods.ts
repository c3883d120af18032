/**
 * What remains of an order after refunds, by parcel. Lists, packing, stock, totals and earnings all use these
 * functions, so that they agree.
 */
import { total } from '../shop/products'
import type { OrderedLine, ShopOrder } from './orders'
import type { Parcel, Pieces } from './parcels'
import { goodsRefunds, isPaidBack, type Refund } from './refunds'

type Parts = Pick<ShopOrder, 'parcels' | 'refunds'>

/** Order line in a parcel. `quantity` excludes refunded pieces. */
export interface RemainingLine extends Pieces {
  /** Original quantity. */
  bought: number
  /** Quantity that isn't covered by an after-sales request. */
  free: number
}

/** Takes the parcel's id, because a parcel object may already be reduced by refunds. */
export function remainingLines({ parcels, refunds }: Parts, parcelId: number): RemainingLine[] {
  const claimed = goodsRefunds(refunds)
  const countPieces = (requests: Refund[], line: number) =>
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
    quantity: bought - countPieces(claimed.filter(isPaidBack), lineId),
    free: bought - countPieces(claimed, lineId),
  }))
}

/** Parcels without their refunded pieces. Fully refunded parcels are left out. */
export const remainingParcels = (order: Parts): Parcel[] =>
  order.parcels
    .map((it) => ({ ...it, pieces: remainingLines(order, it.id).filter(({ quantity }) => quantity > 0) }))
    .filter(({ pieces }) => pieces.length > 0)

/** Pieces that aren't covered by an after-sales request, of one parcel or of all. */
export const refundablePieces = (order: Parts, parcelId?: number): Refund['pieces'] =>
  order.parcels
    .filter(({ id }) => parcelId === undefined || id === parcelId)
    .flatMap(({ id }) =>
      remainingLines(order, id).map(({ lineId, free }) => ({ parcelId: id, lineId, quantity: free })),
    )
    .filter(({ quantity }) => quantity > 0)

/** Order lines without refunded pieces. Unpaid orders have no parcels yet and keep all lines. */
export function keptLines(order: Parts & Pick<ShopOrder, 'lines'>): OrderedLine[] {
  if (order.parcels.length === 0) return order.lines
  const kept = remainingParcels(order).flatMap(({ pieces }) => pieces)
  const quantityOf = (line: number) =>
    total(kept.filter(({ lineId }) => lineId === line).map(({ quantity }) => quantity))
  return order.lines.map((it) => ({ ...it, quantity: quantityOf(it.id) })).filter(({ quantity }) => quantity > 0)
}
