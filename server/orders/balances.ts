/** What orders take from the purses of their buyers, and give back. */
import type { Row } from '../table'
import type { World } from '../world'
import type { ShopOrder } from './orders'

export function takeBalances({ ledger }: World, { id, userId, amounts, createDate }: Row<ShopOrder>) {
  for (const purse of ['wallet', 'offline', 'points'] as const) {
    const purchase = { kind: 'purchase', title: '购买商品', reference: String(id), change: -amounts[purse] } as const
    ledger.book(purse, userId, purchase, createDate)
  }
}

/**
 * Money returns to the wallet first, as far as it came from there, then to the offline balance; the rest goes back through
 * the payment provider. Without amounts everything returns that is still out.
 */
export function returnBalances(
  { ledger }: World,
  { id, userId }: Row<ShopOrder>,
  title: string,
  { money = Infinity, points = Infinity, time = new Date() } = {},
) {
  const giveBack = (purse: 'wallet' | 'offline' | 'points', most: number) => {
    const change = Math.min(most, ledger.spentOn(purse, userId, id))
    ledger.book(purse, userId, { kind: 'returned', title, reference: String(id), change }, time)
    return change
  }
  giveBack('offline', money - giveBack('wallet', money))
  giveBack('points', points)
}
