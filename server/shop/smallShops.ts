/** A small shop is a user's selection of a store's products. The user earns a service fee on its orders. */
import type { Accounts } from '../users/accounts'
import type { World } from '../world'
import { OrderType } from '../../src/types/cart'

/**
 * Kind of the marks by which `world.marks` stores the contents of small shops: products if the order type is
 * `ordinary`, otherwise the activities that lead to orders of this type.
 */
export const smallShopMarkKind = (orderType: number = OrderType.ordinary) => `in small shop ${orderType}`

export const ownerOfSmallShop = (accounts: Accounts, shopId: number) =>
  accounts.ableToSignIn().find(({ listShopBase = [] }) => listShopBase.some(({ id }) => Number(id) === shopId))

/** Returns the ids of the products or activities in a small shop, latest additions first. */
export function smallShopItemIds({ accounts, marks }: World, shopId: number, orderType: number): number[] {
  const owner = ownerOfSmallShop(accounts, shopId)
  return owner ? marks.markedBy(smallShopMarkKind(orderType), owner.id) : []
}
