import type { ShopOrder } from './orders'
import { isStaffOf } from './orderViews'
import type { World } from '../world'

export type SupplierOrStore = { supplier: number } | Pick<ShopOrder, 'merchantId' | 'shopId'>

/**
 * Whether the server acts for a supplier or an order's store, because no account exists for them. Their steps then
 * happen automatically after a few seconds.
 */
export const isSimulated = ({ accounts }: World, owner: SupplierOrStore) =>
  !accounts
    .ableToSignIn()
    .some((person) => ('supplier' in owner ? person.supplierId === owner.supplier : isStaffOf(person, owner)))
