import type { ShopOrder } from './orders'
import { isStaffOf } from './sides'
import type { World } from '../world'

export type Whose = { supplier: number } | Pick<ShopOrder, 'merchantId' | 'shopId'>

/**
 * Whether the stand-in server plays a supplier or the store of an order and does by itself, after a few seconds, what they
 * do for a buyer. Otherwise that waits for the person who can sign in there.
 */
export const isPlayed = ({ accounts }: World, whose: Whose) =>
  !accounts
    .reachable()
    .some((person) => ('supplier' in whose ? person.supplierId === whose.supplier : isStaffOf(person, whose)))
