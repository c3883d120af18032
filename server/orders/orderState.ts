import { type OrderOrRefundState, isInFulfilment, stateName } from '../../src/orders/orderPhases'
import { OrderState, ShipmentState } from '../../src/types/order'
import { RefundState } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { ApiError } from '../apiError'
import type { ShopOrder } from './orders'
import { goodsRefunds, refundState } from './refunds'
import { refundableItems, remainingParcels } from './remainingGoods'

const { toShip, toPickUp, shipped, received, completed } = OrderState
/** State of an order by the state of its least advanced parcel. */
const orderStateByParcelState: Record<number, OrderState> = {
  [ShipmentState.notShipped]: toShip,
  [ShipmentState.onItsWay]: shipped,
  [ShipmentState.signedFor]: received,
  [ShipmentState.completed]: completed,
}

/**
 * Error for an action that the order's state doesn't allow. The message contains the state, because the user's page may
 * be stale.
 */
export const stateError = ({ state }: Pick<ShopOrder, 'state'>, action: string) =>
  new ApiError(`该订单${stateName(state)}，不能${action}`)

export function checkState(order: Pick<ShopOrder, 'state'>, action: string, ...allowedStates: number[]) {
  if (!allowedStates.includes(order.state)) throw stateError(order, action)
}

type StateFields = Pick<ShopOrder, 'blockingState' | 'mode' | 'parcels' | 'refunds'>

export const canRequestRefund = (order: ShopOrder) => isInFulfilment(order.state) && refundableItems(order).length > 0

/**
 * Derives the order's state. The first of these determines it: an open or successful after-sales request for the whole
 * order, `blockingState`, the refund of all goods, the least advanced parcel.
 */
export function stateOf(order: StateFields): OrderOrRefundState {
  const { blockingState, mode, refunds } = order
  const orderRefund = goodsRefunds(refunds).find(({ parcelId }) => parcelId === undefined)
  if (orderRefund) return refundState(orderRefund)
  if (blockingState) return blockingState
  const remaining = remainingParcels(order)
  if (remaining.length === 0) return RefundState.refunded
  const state = orderStateByParcelState[Math.min(...remaining.map((it) => it.state))]!
  return state === shipped && mode === DeliveryMode.pickup ? toPickUp : state
}
