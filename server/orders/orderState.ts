import { type AnyState, isOnCourse, stateName } from '../../src/orders/orderPhases'
import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { Refusal } from '../refusal'
import type { ShopOrder } from './orders'
import { claims, refundState } from './refunds'
import { freePieces, remaining } from './whatIsLeft'

const { toShip, toPickUp, shipped, received, completed } = OrderState
const states: Record<number, OrderState> = {
  [ShipmentState.notShipped]: toShip,
  [ShipmentState.onItsWay]: shipped,
  [ShipmentState.signedFor]: received,
  [ShipmentState.completed]: completed,
}

/** Whoever comes too early or too late reads how the order stands: their page may be an old one. */
export function checkState({ state }: Pick<ShopOrder, 'state'>, deed: string, ...fits: number[]) {
  if (!fits.includes(state)) throw new Refusal(`该订单${stateName(state)}，不能${deed}`)
}

type Stated = Pick<ShopOrder, 'halt' | 'mode' | 'parcels' | 'refunds'>

/** Whether the buyer can ask for after-sales: something of a paid order isn't in it yet. */
export const canBeGivenBack = (order: ShopOrder) => isOnCourse(order.state) && freePieces(order).length > 0

/** An order is where a request for all of it is, or else the parcel that is least far. */
export function stateOf(order: Stated): AnyState {
  const { halt, mode, refunds } = order
  const whole = claims(refunds).find(({ parcelId }) => parcelId === undefined)
  if (whole) return refundState(whole)
  if (halt) return halt
  const left = remaining(order)
  if (left.length === 0) return RefundState.refunded
  const state = states[Math.min(...left.map((it) => it.state))]!
  return state === shipped && mode === DeliveryMode.pickup ? toPickUp : state
}
