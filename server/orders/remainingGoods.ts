/**
 * What remains of an order after refunds, by parcel. Lists, packing, stock, totals and earnings all use these
 * functions, so that they agree.
 */
import { total } from '../shop/products'
import type { OrderedLine, ShopOrder } from './orders'
import type { Parcel, Pieces } from './parcels'
import { goodsRefunds, isRefunded, type Refund } from './refunds'

type OrderParts = Pick<ShopOrder, 'parcels' | 'refunds'>

/** Pieces of an order line in a parcel. `quantity` excludes refunded pieces. */
export interface ParcelLine extends Pieces {
  /** Quantity in the parcel before refunds. */
  boughtQuantity: number
  /** Quantity that a new after-sales request can include. */
  refundableQuantity: number
}

/**
 * Returns the lines of a parcel, including fully refunded ones. Takes an id instead of a `Parcel`, because the parcels
 * returned by `remainingParcels` already lack their refunded pieces.
 */
export function parcelLines({ parcels, refunds }: OrderParts, parcelId: number): ParcelLine[] {
  const activeRequests = goodsRefunds(refunds)
  const countPieces = (requests: Refund[], lineId: number) =>
    total(
      requests
        .flatMap(({ pieces }) => pieces)
        .filter((it) => it.parcelId === parcelId && it.lineId === lineId)
        .map(({ quantity }) => quantity),
    )
  const { pieces = [] } = parcels.find(({ id }) => id === parcelId) ?? {}
  return pieces.map(({ lineId, quantity: boughtQuantity }) => ({
    lineId,
    boughtQuantity,
    quantity: boughtQuantity - countPieces(activeRequests.filter(isRefunded), lineId),
    refundableQuantity: boughtQuantity - countPieces(activeRequests, lineId),
  }))
}

/** Parcels without their refunded pieces. Fully refunded parcels are left out. */
export const remainingParcels = (order: OrderParts): Parcel[] =>
  order.parcels
    .map((it) => ({ ...it, pieces: parcelLines(order, it.id).filter(({ quantity }) => quantity > 0) }))
    .filter(({ pieces }) => pieces.length > 0)

/** Pieces that can still be refunded, of one parcel or of all. */
export const refundablePieces = (order: OrderParts, parcelId?: number): Refund['pieces'] =>
  order.parcels
    .filter(({ id }) => parcelId === undefined || id === parcelId)
    .flatMap(({ id }) =>
      parcelLines(order, id).map(({ lineId, refundableQuantity }) => ({
        parcelId: id,
        lineId,
        quantity: refundableQuantity,
      })),
    )
    .filter(({ quantity }) => quantity > 0)

/**
 * Order lines with the refunded pieces subtracted; fully refunded lines are left out. Unpaid orders have no parcels yet
 * and keep all lines.
 */
export function linesAfterRefunds(order: OrderParts & Pick<ShopOrder, 'lines'>): OrderedLine[] {
  if (order.parcels.length === 0) return order.lines
  const remainingPieces = remainingParcels(order).flatMap(({ pieces }) => pieces)
  const quantityOf = (id: number) =>
    total(remainingPieces.filter(({ lineId }) => lineId === id).map(({ quantity }) => quantity))
  return order.lines.map((it) => ({ ...it, quantity: quantityOf(it.id) })).filter(({ quantity }) => quantity > 0)
}
