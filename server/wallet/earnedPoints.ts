import { OrderState } from '../../src/types/order'
import { PointsRuleType, PointsSource } from '../../src/types/points'
import { RefundState } from '../../src/types/refund'
import { totalPayment } from '../orders/orders'
import { isRefunded } from '../orders/refunds'
import { remainingParcels } from '../orders/remainingGoods'
import { total } from '../shop/products'
import type { World } from '../world'
import { pointsRules } from './pointsRules'

const { firstGiveIntegral = 0, proportionGiftsOrders = 0 } = pointsRules.find(
  ({ type }) => type === PointsRuleType.order,
)!

/**
 * Books the points earned by a completed order, with a bonus for the first order. Refunds deduct the corresponding
 * points, as far as the balance allows.
 */
export function settlePoints({ ledger, orders }: World, orderId: number, time: Date) {
  const order = orders.get(orderId)
  const { userId, state, refunds } = order
  // Fully refunded orders have a `RefundState` as their state.
  if (state !== OrderState.completed && state !== RefundState.refunded) return
  const paidAmount = totalPayment(order) - total(refunds.filter(isRefunded).map(({ money }) => money))
  const rewards = ledger.history('points', userId).filter(({ kind, reference }) => kind === 'reward' && reference)
  const orderRewards = rewards.filter(({ reference }) => reference === String(orderId))
  const isFirstOrder = rewards.length === 0 || orderRewards.includes(rewards.at(-1)!)
  // After a full return, the buyer may still have paid for shipping, which earns no points.
  const earnsPoints = paidAmount > 0 && remainingParcels(order).length > 0
  const earnedPoints = earnsPoints
    ? (isFirstOrder ? firstGiveIntegral : 0) + Math.floor(paidAmount / 100) * proportionGiftsOrders
    : 0

  const difference = earnedPoints - total(orderRewards.map(({ change }) => change))
  const change = Math.max(difference, -ledger.balance('points', userId))
  const reason =
    change > 0
      ? { title: '下单送积分', source: PointsSource.order }
      : { title: '订单退款，扣回积分', source: PointsSource.orderReturned }
  ledger.book('points', userId, { kind: 'reward', ...reason, reference: String(orderId), change }, time)
}
