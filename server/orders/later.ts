import type { World } from '../world'
import { isHeldBack } from './refunds'

/** Seconds until the next of those who have to do with an order acts. */
export const SOON = 6

interface Plan {
  seconds?: number
  /** Only requests about this parcel hold the step back. */
  parcel?: number
}

/**
 * Does something later, unless the order has left that state by then. While goods are in after-sales it waits; where it is
 * about one parcel, only for those in there.
 */
export function later(
  world: World,
  id: number,
  state: number,
  act: () => unknown,
  { seconds = SOON, parcel }: Plan = {},
) {
  world.agenda.later(seconds, () => {
    const order = world.orders.get(id)
    if (isHeldBack(order.refunds, parcel)) later(world, id, state, act, { parcel })
    else if (order.state === state) act()
  })
}
