/**
 * What remains of an order after refunds, by parcel. Lists, packing, stock, totals and earnings all use these
 * functions, so that they agree.
 */
import { total } from '../shop/products'
import type { OrderedLine, ShopOrder } from './orders'
import type { Parcel, ParcelItem } from './parcels'
import { goodsRefunds, isRefunded, type Refund } from './refunds'

type OrderParts = Pick<ShopOrder, 'parcels' | 'refunds'>

/** Items of an order line in a parcel. `quantity` excludes refunded items. */
export interface ParcelLine extends ParcelItem {
  /** Quantity in the parcel before refunds. */
  boughtQuantity: number
  /** Quantity that a new after-sales request can include. */
  refundableQuantity: number
}

/**
 * Returns the lines of a parcel, including fully refunded ones. Takes an id instead of a `Parcel`, because the parcels
 * returned by `remainingParcels` already lack their refunded items.
 */
export function parcelLines({ parcels, refunds }: OrderParts, parcelId: number): ParcelLine[] {
  const activeRequests = goodsRefunds(refunds)
  const countItems = (requests: Refund[], lineId: number) =>
    total(
      requests
        .flatMap(({ items }) => items)
        .filter((it) => it.parcelId === parcelId && it.lineId === lineId)
        .map(({ quantity }) => quantity),
    )
  const { items = [] } = parcels.find(({ id }) => id === parcelId) ?? {}
  return items.map(({ lineId, quantity: boughtQuantity }) => ({
    lineId,
    boughtQuantity,
    quantity: boughtQuantity - countItems(activeRequests.filter(isRefunded), lineId),
    refundableQuantity: boughtQuantity - countItems(activeRequests, lineId),
  }))
}

/** Parcels without their refunded items. Fully refunded parcels are left out. */
export const remainingParcels = (order: OrderParts): Parcel[] =>
  order.parcels
    .map((it) => ({ ...it, items: parcelLines(order, it.id).filter(({ quantity }) => quantity > 0) }))
    .filter(({ items }) => items.length > 0)

/** Items that can still be refunded, of one parcel or of all. */
export const refundableItems = (order: OrderParts, parcelId?: number): Refund['items'] =>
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
 * Order lines with the refunded items subtracted; fully refunded lines are left out. Unpaid orders have no parcels yet
 * and keep all lines.
 */
export function linesAfterRefunds(order: OrderParts & Pick<ShopOrder, 'lines'>): OrderedLine[] {
  if (order.parcels.length === 0) return order.lines
  const remainingItems = remainingParcels(order).flatMap(({ items }) => items)
  const quantityOf = (id: number) =>
    total(remainingItems.filter(({ lineId }) => lineId === id).map(({ quantity }) => quantity))
  return order.lines.map((it) => ({ ...it, quantity: quantityOf(it.id) })).filter(({ quantity }) => quantity > 0)
}
