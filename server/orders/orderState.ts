import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import type { ShopOrder } from './orders'
import type { Parcel } from './parcels'
import { claimed, claims, refundState } from './refunds'

const { toShip, toPickUp, shipped, received, completed } = OrderState
const states: Record<number, number> = {
  [ShipmentState.notShipped]: toShip,
  [ShipmentState.onItsWay]: shipped,
  [ShipmentState.signedFor]: received,
  [ShipmentState.completed]: completed,
}

type Stated = Pick<ShopOrder, 'halt' | 'mode' | 'parcels' | 'refunds'>

/** What the buyer gets or keeps, by parcels. Those from which everything was paid back are left out. */
export function remaining({ parcels, refunds }: Pick<Stated, 'parcels' | 'refunds'>): Parcel[] {
  const paidBack = claims(refunds).filter((it) => refundState(it) === RefundState.refunded)
  const left = ({ id, pieces }: Parcel) =>
    pieces
      .map(({ lineId, quantity }) => ({ lineId, quantity: quantity - claimed(paidBack, lineId, id) }))
      .filter(({ quantity }) => quantity > 0)
  return parcels.map((it) => ({ ...it, pieces: left(it) })).filter(({ pieces }) => pieces.length > 0)
}

/** Whether the buyer can ask for after-sales: something of a paid order isn't in it yet. */
export const canBeGivenBack = ({ state, lines, refunds }: ShopOrder) =>
  state > OrderState.unpaid &&
  state < OrderState.cancelled &&
  lines.some(({ id, quantity }) => quantity > claimed(claims(refunds), id))

/** An order is where a request for all of it is, or else the parcel that is least far. */
export function stateOf(order: Stated): number {
  const { halt, mode, refunds } = order
  const whole = claims(refunds).find(({ parcelId }) => parcelId === undefined)
  if (whole) return refundState(whole)
  if (halt) return halt
  const left = remaining(order)
  if (left.length === 0) return RefundState.refunded
  const state = states[Math.min(...left.map((it) => it.state))]!
  return state === shipped && mode === DeliveryMode.pickup ? toPickUp : state
}
