import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import type { ShopOrder } from './orders'
import { claims, refundState } from './refunds'
import { freePieces, remaining } from './whatIsLeft'

const { toShip, toPickUp, shipped, received, completed } = OrderState
const states: Record<number, number> = {
  [ShipmentState.notShipped]: toShip,
  [ShipmentState.onItsWay]: shipped,
  [ShipmentState.signedFor]: received,
  [ShipmentState.completed]: completed,
}

type Stated = Pick<ShopOrder, 'halt' | 'mode' | 'parcels' | 'refunds'>

/** Whether the buyer can ask for after-sales: something of a paid order isn't in it yet. */
export const canBeGivenBack = (order: ShopOrder) =>
  order.state > OrderState.unpaid && order.state < OrderState.cancelled && freePieces(order).length > 0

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
