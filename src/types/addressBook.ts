import type { Id } from './account'
import type { Address } from './checkout'

/**
 * Fields that a page exposes with `defineExpose` to let the user choose a delivery address. The address book writes the
 * selection to `address` and navigates back. If the user edits or deletes the selected address, `address` is updated
 * too.
 */
export interface AddressHolder {
  address?: Address
}

/**
 * Query that makes the address book, `mine/address/address`, return the selected address. For users without an address,
 * the form `mine/addAddress/addAddress` takes the same query. With `OrderType.timely` as the `orderType`, a store can
 * limit the selection to addresses within its delivery distance.
 */
export type AddressPickerQuery = { isChoose: true; orderType?: Id }
