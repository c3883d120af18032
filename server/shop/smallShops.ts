/** Small shops lie inside a store. Their owners choose what of its goods they show, and earn by what is bought there. */
import type { Accounts } from '../users/accounts'
import type { World } from '../world'
import { OrderType } from '../../src/types/cart'

/** The kind of mark of what users sell through their small shops: products, or by the type of its orders an activity's. */
export const inSmallShop = (type: number = OrderType.ordinary) => `in small shop ${type}`

export const ownerOf = (accounts: Accounts, shop: number) =>
  accounts.reachable().find(({ listShopBase = [] }) => listShopBase.some(({ id }) => Number(id) === shop))

/** The ids of what a small shop shows of one kind, the latest first. */
export function shownIn({ accounts, marks }: World, shop: number, type: number): number[] {
  const owner = ownerOf(accounts, shop)
  return owner ? marks.marked(inSmallShop(type), owner.id) : []
}
