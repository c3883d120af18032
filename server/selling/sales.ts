import { OrderState, ShipmentState } from '../../src/types/order'
import { DeliveryMode } from '../../src/types/shop'
import { AuditNoticeType } from '../../src/types/userCentre'
import type { ShopOrder } from '../orders/orders'
import type { Parcel } from '../orders/parcels'
import { hasEnded, isHeldBack } from '../orders/refunds'
import { soldOrders } from '../orders/sides'
import { remaining } from '../orders/whatIsLeft'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import { saleNoticeTypes } from './seenSales'

/** A parcel with the order, or the part of one, to which it belongs. */
export interface Sale {
  order: Row<ShopOrder>
  parcel: Parcel
}
/** Every parcel with goods of a seller. */
export const salesOf = (world: World, seller: Account): Sale[] =>
  soldOrders(world, seller).flatMap((order) => order.parcels.map((parcel) => ({ order, parcel })))

/** What a seller sends by courier, without what was paid back; who picks goods up gets them from the store. */
export const sentBySeller = (world: World, seller: Account): Sale[] =>
  soldOrders(world, seller)
    .filter(({ mode }) => mode !== DeliveryMode.pickup)
    .flatMap((order) => remaining(order).map((parcel) => ({ order, parcel })))
/** It lies with the seller, and nothing keeps it there. */
export const isToShip = ({ order, parcel }: Sale) =>
  order.state === OrderState.toShip && !order.halt && parcel.state === ShipmentState.notShipped && isWithSeller(parcel)
/** The seller can send it now: no buyer wants its money back meanwhile. */
export const canBeSent = (sale: Sale) => isToShip(sale) && !isHeldBack(sale.order.refunds, sale.parcel.id)
/** Appraised goods travel on from the appraisal. */
const isWithSeller = ({ appraisal, appraisalTrip }: Parcel) =>
  !appraisal || (appraisal === 'underWay' && !appraisalTrip)

const { saleToShip, saleToReceive, saleInAfterSales } = AuditNoticeType

/** How many parcels and requests have come for a seller since they last looked, by the kinds of their notices. */
export function saleNotices(world: World, seller: Account): Record<number, number> {
  const isNew = (type: number) => (time?: Date) => world.seenSales.isNew(seller.id, type, time)
  const sent = sentBySeller(world, seller)
  const times: Record<number, (Date | undefined)[]> = {
    [saleToShip]: sent.filter(canBeSent).map(({ order }) => order.payTime),
    [saleToReceive]: sent
      .filter(({ parcel }) => parcel.state === ShipmentState.onItsWay)
      .map(({ parcel }) => parcel.shippedAt),
    [saleInAfterSales]: soldOrders(world, seller).flatMap(({ refunds }) =>
      refunds.filter((it) => !hasEnded(it)).map(({ steps }) => steps.at(-1)!.time),
    ),
  }
  return Object.fromEntries(saleNoticeTypes.map((type) => [type, times[type]!.filter(isNew(type)).length]))
}
