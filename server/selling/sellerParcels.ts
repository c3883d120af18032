import { OrderState, ShipmentState } from '../../src/types/order'
import { DeliveryMode } from '../../src/types/shop'
import { AuditNoticeType } from '../../src/types/userCentre'
import type { ShopOrder } from '../orders/orders'
import type { Parcel } from '../orders/parcels'
import { hasEnded, isBlockedByRefund } from '../orders/refunds'
import { soldOrders } from '../orders/orderViews'
import { remainingParcels } from '../orders/remainingGoods'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import { saleNoticeTypes } from './seenSales'

/** A parcel with its order, reduced to the seller's part. */
export interface SellerParcel {
  order: Row<ShopOrder>
  parcel: Parcel
}
export const parcelsOfSeller = (world: World, seller: Account): SellerParcel[] =>
  soldOrders(world, seller).flatMap((order) => order.parcels.map((parcel) => ({ order, parcel })))

/** Parcels that the seller ships, without refunded items. Excludes pickup orders, which the store hands over. */
export const parcelsShippedBySeller = (world: World, seller: Account): SellerParcel[] =>
  soldOrders(world, seller)
    .filter(({ mode }) => mode !== DeliveryMode.pickup)
    .flatMap((order) => remainingParcels(order).map((parcel) => ({ order, parcel })))

/** Whether the seller or the store has yet to ship the parcel, and the order's state allows it. */
export const isAwaitingShipment = ({ order, parcel }: SellerParcel) =>
  order.state === OrderState.toShip &&
  !order.blockingState &&
  parcel.state === ShipmentState.notShipped &&
  isWithSeller(parcel)

/** Whether the parcel can be shipped now. An open after-sales request prevents it. */
export const canShip = ({ order, parcel }: SellerParcel) =>
  isAwaitingShipment({ order, parcel }) && !isBlockedByRefund(order.refunds, parcel.id)
/** Goods to be appraised are with the seller until they are sent to the appraisal centre. */
const isWithSeller = ({ appraisalState, appraisalShipment }: Parcel) =>
  !appraisalState || (appraisalState === 'underWay' && !appraisalShipment)

const { saleToShip, saleToReceive, saleInAfterSales } = AuditNoticeType

/** Counts the parcels and after-sales requests that are new since the seller last viewed them, by notice type. */
export function countSaleNotices(world: World, seller: Account): Record<number, number> {
  const isNew = (type: number) => (time?: Date) => world.seenSales.isNew(seller.id, type, time)
  const shippedParcels = parcelsShippedBySeller(world, seller)
  const times: Record<number, (Date | undefined)[]> = {
    [saleToShip]: shippedParcels.filter(canShip).map(({ order }) => order.payTime),
    [saleToReceive]: shippedParcels
      .filter(({ parcel }) => parcel.state === ShipmentState.onItsWay)
      .map(({ parcel }) => parcel.shippedAt),
    [saleInAfterSales]: soldOrders(world, seller).flatMap(({ refunds }) =>
      refunds.filter((it) => !hasEnded(it)).map(({ steps }) => steps.at(-1)!.time),
    ),
  }
  return Object.fromEntries(saleNoticeTypes.map((type) => [type, times[type]!.filter(isNew(type)).length]))
}
