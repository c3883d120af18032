import type { ShopOrder } from './orders'
import { isStaffOf } from './orderViews'
import type { World } from '../world'

export type SupplierOrStore = { supplier: number } | Pick<ShopOrder, 'merchantId' | 'shopId'>

/**
 * Whether the server acts for a supplier or a store, because no account can sign in for them. Their steps then happen
 * automatically after a few seconds.
 */
export const isSimulated = ({ accounts }: World, supplierOrStore: SupplierOrStore) =>
  !accounts
    .ableToSignIn()
    .some((account) =>
      'supplier' in supplierOrStore
        ? account.supplierId === supplierOrStore.supplier
        : isStaffOf(account, supplierOrStore),
    )
