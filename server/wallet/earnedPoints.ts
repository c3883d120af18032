import { OrderState } from '../../src/types/order'
import { PointsSource } from '../../src/types/points'
import { RefundState } from '../../src/types/refund'
import { refundState } from '../orders/refunds'
import { total } from '../shop/products'
import type { World } from '../world'
import { pointsRules } from './samples/pointsRules'

const { firstGiveIntegral = 0, proportionGiftsOrders = 0 } = pointsRules.find(
  ({ type }) => type === PointsSource.order,
)!

/**
 * A completed order earns points for what it has cost, the first one some more. What is paid back afterwards takes its points
 * along, as far as they are still there.
 */
export function settlePoints({ ledger, orders }: World, id: number, time: Date) {
  const { userId, state, amounts, refunds } = orders.get(id)
  if (state !== OrderState.completed && state !== RefundState.refunded) return
  const paidBack = refunds.filter((it) => refundState(it) === RefundState.refunded).map(({ money }) => money)
  const paid = amounts.due + amounts.wallet + amounts.offline - total(paidBack)
  const rewards = ledger.history('points', userId).filter(({ kind, reference }) => kind === 'reward' && reference)
  const own = rewards.filter(({ reference }) => reference === String(id))
  const isFirst = own.length === rewards.length
  const earned = paid > 0 ? (isFirst ? firstGiveIntegral : 0) + Math.floor(paid / 100) * proportionGiftsOrders : 0

  const missing = earned - total(own.map(({ change }) => change))
  const change = Math.max(missing, -ledger.balance('points', userId))
  const [title, source] =
    change > 0 ? ['下单送积分', PointsSource.order] : ['订单退款，扣回积分', PointsSource.orderReturned]
  ledger.book('points', userId, { kind: 'reward', title, source, reference: String(id), change }, time)
}
