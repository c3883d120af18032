import type { Id } from './account'
import type { Address } from './checkout'

/**
 * What a page offers (`defineExpose`) that has a delivery address chosen. The address book writes the choice into it and
 * goes back; when the user edits or deletes the address that the page holds, the page gets the change as well.
 */
export interface AddressHolder {
  address?: Address
}

/**
 * How such a page opens the address book, `mine/address/address`, or for a user without any address the form
 * `mine/addAddress/addAddress`. For goods that a store brings by itself the order type lets the book check the distance.
 */
export type AddressChoice = { isChoose: true; orderType?: Id }
