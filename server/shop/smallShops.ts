/**
 * Small shops belong to a store. Their owners choose which of its products to offer, and earn a commission on the
 * orders.
 */
import type { Accounts } from '../users/accounts'
import type { World } from '../world'
import { OrderType } from '../../src/types/cart'

/** Kind of mark for the items of a small shop: products, or activities that lead to orders of this type. */
export const smallShopMarkKind = (type: number = OrderType.ordinary) => `in small shop ${type}`

export const ownerOfSmallShop = (accounts: Accounts, shop: number) =>
  accounts.ableToSignIn().find(({ listShopBase = [] }) => listShopBase.some(({ id }) => Number(id) === shop))

/** Returns the ids of the products or activities in a small shop, latest additions first. */
export function smallShopItems({ accounts, marks }: World, shop: number, type: number): number[] {
  const owner = ownerOfSmallShop(accounts, shop)
  return owner ? marks.markedBy(smallShopMarkKind(type), owner.id) : []
}
