import type { World } from '../world'
import { isBlockedByRefund } from './refunds'

/** Seconds until the next automatic step of an order. */
export const SOON = 6

interface Plan {
  seconds?: number
  /** Only after-sales requests that cover this parcel postpone the step. */
  parcel?: number
}

/**
 * Performs a step later, unless the order's state has changed by then. Open after-sales requests postpone it; if the
 * step concerns one parcel, only requests that cover this parcel do.
 */
export function later(
  world: World,
  id: number,
  state: number,
  step: () => unknown,
  { seconds = SOON, parcel }: Plan = {},
) {
  world.scheduler.later(seconds, () => {
    const order = world.orders.get(id)
    if (isBlockedByRefund(order.refunds, parcel)) later(world, id, state, step, { parcel })
    else if (order.state === state) step()
  })
}
