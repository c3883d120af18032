import { expect, test } from 'vitest'
import { OrderType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import { PointsSource } from '../../src/types/points'
import { RefundState, RefundType } from '../../src/types/refund'
import { receive } from '../orders/parcelSteps'
import { askRefund, moveRefund } from '../orders/refundSteps'
import { createWorld } from '../createWorld'

test('a completed order earns a point for each yuan, the first one 100 more, and a refund takes them back', () => {
  const world = createWorld()
  const buyer = world.accounts.byToken('user-13800000001').account!.id
  const changes = () => world.ledger.history('points', buyer)
  const costOf = (id: number) => {
    const { due, wallet, offline } = world.orders.get(id).amounts
    return Math.floor((due + wallet + offline) / 100)
  }
  const first = changes()
    .filter(({ source }) => source === PointsSource.order)
    .at(-1)!
  expect(first.change).toBe(100 + costOf(Number(first.reference)))

  const { id } = world.orders
    .of(buyer)
    .find(
      ({ state, orderType, refunds }) =>
        state === OrderState.shipped && orderType === OrderType.ordinary && !refunds.length,
    )!
  const before = world.ledger.balance('points', buyer)
  receive(world, id)
  expect(world.ledger.balance('points', buyer)).toBe(before + costOf(id))
  const refund = askRefund(world, id, { type: RefundType.goods })
  moveRefund(world, refund.id, RefundState.refunded)
  expect(changes()[0]).toMatchObject({ source: PointsSource.orderReturned, change: -costOf(id), balance: before })
})
