import type { World } from '../world'
import { isBlockedByRefund } from './refunds'

/** Seconds until the next automatic step of an order. */
export const STEP_DELAY_SECONDS = 6

interface StepOptions {
  seconds?: number
  /** The parcel that the step concerns; absent if it concerns the whole order. */
  parcelId?: number
}

/**
 * Performs a step of an order later, if the order is in `requiredState` by then. Open after-sales requests postpone the
 * step; if it concerns one parcel, only requests that cover this parcel do.
 */
export function scheduleStep(
  world: World,
  orderId: number,
  requiredState: number,
  step: () => unknown,
  { seconds = STEP_DELAY_SECONDS, parcelId }: StepOptions = {},
) {
  world.scheduler.later(seconds, () => {
    const order = world.orders.get(orderId)
    if (isBlockedByRefund(order.refunds, parcelId)) scheduleStep(world, orderId, requiredState, step, { parcelId })
    else if (order.state === requiredState) step()
  })
}
