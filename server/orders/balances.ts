/** Payments from the buyer's balances and points, and their refunds. */
import type { Row } from '../table'
import type { World } from '../world'
import type { ShopOrder } from './orders'

export function payFromBalances({ ledger }: World, { id, userId, amounts, createDate }: Row<ShopOrder>) {
  for (const purse of ['wallet', 'offline', 'points'] as const) {
    const purchase = { kind: 'purchase', title: '购买商品', reference: String(id), change: -amounts[purse] } as const
    ledger.book(purse, userId, purchase, createDate)
  }
}

/**
 * Refunds the wallet first, up to the amount paid from it, then the offline balance. The payment provider refunds the
 * rest. Without `money` and `points`, everything that hasn't been refunded yet is returned.
 */
export function refundToBalances(
  { ledger }: World,
  { id, userId }: Row<ShopOrder>,
  title: string,
  { money = Infinity, points = Infinity, time = new Date() } = {},
) {
  const refund = (purse: 'wallet' | 'offline' | 'points', maximum: number) => {
    const change = Math.min(maximum, ledger.spentOn(purse, userId, id))
    ledger.book(purse, userId, { kind: 'returned', title, reference: String(id), change }, time)
    return change
  }
  refund('offline', money - refund('wallet', money))
  refund('points', points)
}
