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
 * Query of `mine/address/address`, or of the form `mine/addAddress/addAddress` for users without an address. With
 * `orderType`, the address book checks the delivery distance for same-city orders.
 */
export type AddressChoice = { isChoose: true; orderType?: Id }
