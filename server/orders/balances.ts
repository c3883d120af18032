/** Payments from a buyer's balances (wallet, offline balance and points), and their refunds. */
import type { Row } from '../table'
import type { World } from '../world'
import type { ShopOrder } from './orders'

export function payFromBalances({ ledger }: World, { id, userId, amounts, createDate }: Row<ShopOrder>) {
  for (const balanceType of ['wallet', 'offline', 'points'] as const) {
    const purchase = {
      kind: 'purchase',
      title: '购买商品',
      reference: String(id),
      change: -amounts[balanceType],
    } as const
    ledger.book(balanceType, userId, purchase, createDate)
  }
}

/**
 * Refunds the wallet first, up to the amount paid from it, then the offline balance. The payment provider refunds what
 * remains of `money`. Without `money` and `points`, refunds everything that was paid from balances and hasn't been
 * refunded yet.
 */
export function refundToBalances(
  { ledger }: World,
  { id, userId }: Row<ShopOrder>,
  title: string,
  { money = Infinity, points = Infinity, time = new Date() } = {},
) {
  const refund = (balanceType: 'wallet' | 'offline' | 'points', maximum: number) => {
    const change = Math.min(maximum, ledger.spentOn(balanceType, userId, id))
    ledger.book(balanceType, userId, { kind: 'refund', title, reference: String(id), change }, time)
    return change
  }
  const refundedToWallet = refund('wallet', money)
  refund('offline', money - refundedToWallet)
  refund('points', points)
}
