import { OrderState, ShipmentState } from '../../src/types/order'
import { AuditNoticeType } from '../../src/types/userCentre'
import { lineOf } from '../orders/orders'
import { claimed, claims, hasEnded } from '../orders/refunds'
import { total } from '../shop/products'
import type { Account } from '../users/accounts'
import type { World } from '../world'

/** Every parcel with goods of a seller, with its order. */
export const salesOf = ({ orders }: World, { supplierId }: Account) =>
  orders
    .all()
    .flatMap((order) =>
      order.parcels.filter((parcel) => parcel.supplierId === supplierId).map((parcel) => ({ order, parcel })),
    )
type Sale = ReturnType<typeof salesOf>[number]

/** What the buyer keeps of a parcel, in cents. */
const worth = ({ order, parcel }: Sale) =>
  total(
    parcel.pieces.map(
      (it) => lineOf(order, it).price * (it.quantity - claimed(claims(order.refunds), it.lineId, parcel.id)),
    ),
  )

/** In cents. What buyers have received for good is settled. */
export function earningsOf(world: World, seller: Account) {
  const sales = salesOf(world, seller)
  const settled = total(sales.filter(({ parcel }) => parcel.state === ShipmentState.completed).map(worth))
  return { all: total(sales.map(worth)), settled }
}

/** How many parcels and requests wait for the seller or on the buyer, by the kinds of their notices. */
export function saleNotices(world: World, seller: Account): Record<number, number> {
  const sales = salesOf(world, seller)
  const inState = (state: number) => sales.filter(({ order }) => order.state === state).length
  const isAsked = ({ order, parcel }: Sale) =>
    order.refunds.some((it) => !hasEnded(it) && (it.parcelId ?? parcel.id) === parcel.id)
  return {
    [AuditNoticeType.saleToShip]: inState(OrderState.toShip),
    [AuditNoticeType.saleToReceive]: inState(OrderState.shipped),
    [AuditNoticeType.saleInAfterSales]: sales.filter(isAsked).length,
  }
}
