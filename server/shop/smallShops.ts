/**
 * Small shops belong to a store. Their owners choose which of its products to offer, and earn a commission on the
 * orders.
 */
import type { Accounts } from '../users/accounts'
import type { World } from '../world'
import { OrderType } from '../../src/types/cart'

/**
 * Mark kind of the items in a small shop. The items are products if `type` is `OrderType.ordinary`, otherwise
 * activities that lead to orders of this type.
 */
export const smallShopMarkKind = (type: number = OrderType.ordinary) => `in small shop ${type}`

export const ownerOfSmallShop = (accounts: Accounts, shop: number) =>
  accounts.ableToSignIn().find(({ listShopBase = [] }) => listShopBase.some(({ id }) => Number(id) === shop))

/** Returns the ids of the products or activities in a small shop, latest additions first. */
export function smallShopItemIds({ accounts, marks }: World, shop: number, type: number): number[] {
  const owner = ownerOfSmallShop(accounts, shop)
  return owner ? marks.markedBy(smallShopMarkKind(type), owner.id) : []
}
