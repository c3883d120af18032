import type { ShopOrder } from './orders'
import { isStaffOf } from './sides'
import type { World } from '../world'

export type Whose = { supplier: number } | Pick<ShopOrder, 'merchantId' | 'shopId'>

/**
 * Whether the server acts for a supplier or an order's store, because no account exists for them. Their steps then
 * happen automatically after a few seconds.
 */
export const isPlayed = ({ accounts }: World, whose: Whose) =>
  !accounts
    .reachable()
    .some((person) => ('supplier' in whose ? person.supplierId === whose.supplier : isStaffOf(person, whose)))
