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

/**
 * Rejects an action that the order's state doesn't allow. The message contains the state, because the user's page may
 * be stale.
 */
export function checkState({ state }: Pick<ShopOrder, 'state'>, deed: string, ...fits: number[]) {
  if (!fits.includes(state)) throw new Refusal(`该订单${stateName(state)}，不能${deed}`)
}

type Stated = Pick<ShopOrder, 'halt' | 'mode' | 'parcels' | 'refunds'>

/**
 * Whether the buyer can request after-sales: the order is paid, and some of its goods aren't covered by a request yet.
 */
export const canBeGivenBack = (order: ShopOrder) => isOnCourse(order.state) && freePieces(order).length > 0

/**
 * Derives the order's state: that of a request for the whole order, otherwise `halt`, otherwise that of the least
 * advanced parcel.
 */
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
