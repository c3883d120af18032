import { expect, test } from 'vitest'
import { OrderType, CartType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import { PointsSource } from '../../src/types/points'
import { RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { placeOrder } from '../orders/ordering'
import { recordPayment } from '../orders/orderSteps'
import { receiveOrder, shipParcel } from '../orders/parcelSteps'
import { requestRefund, advanceRefund } from '../orders/refundSteps'
import { createWorld } from '../createWorld'

test('a buyer earns one point per yuan for a completed order, 100 more for the first one, and loses them after a refund', () => {
  const world = createWorld()
  const buyer = world.accounts.byToken('user-13800000001').account!.id
  const changes = () => world.ledger.history('points', buyer)
  const costOf = (id: number) => {
    const { due, wallet, offline } = world.orders.get(id).amounts
    return Math.floor((due + wallet + offline) / 100)
  }
  const firstReward = changes()
    .filter(({ source }) => source === PointsSource.order)
    .at(-1)!
  expect(firstReward.change).toBe(100 + costOf(Number(firstReward.reference)))

  const { id } = world.orders
    .of(buyer)
    .find(
      ({ state, orderType, refunds }) =>
        state === OrderState.shipped && orderType === OrderType.ordinary && !refunds.length,
    )!
  const before = world.ledger.balance('points', buyer)
  receiveOrder(world, id)
  expect(world.ledger.balance('points', buyer)).toBe(before + costOf(id))
  const refund = requestRefund(world, id, { type: RefundType.goods })
  advanceRefund(world, refund.id, RefundState.refunded)
  expect(changes()[0]).toMatchObject({ source: PointsSource.orderReturned, change: -costOf(id), balance: before })
})

test('the first order keeps its bonus points until its last item is returned', () => {
  const world = createWorld()
  const user = world.accounts.findOrCreateByMobile('13900000009')
  const lines = world.carts.add({
    userId: user.id,
    productId: 53,
    skuId: world.products.get(53).skus[0]!.id,
    quantity: 2,
    merchantId: 1,
    purchaseType: CartType.shop,
    isDirect: true,
  })
  const receiver = { name: '乐迷', phone: '13900000009', address: '上海市示例路 1 号', merchantId: 1, note: '' }
  const choices = { couponIds: [], wallet: 0, offline: 0, appraisalType: 0, orderType: 1, mode: DeliveryMode.mail }
  const id = placeOrder({ world, user }, [lines], { ...receiver, ...choices })
  recordPayment(world, id)
  const [parcel] = world.orders.get(id).parcels
  shipParcel(world, parcel!.id)
  receiveOrder(world, id)
  const points = () => world.ledger.balance('points', user.id)
  const pointsBefore = points()
  const pieces = [{ parcelId: parcel!.id, lineId: parcel!.pieces[0]!.lineId, quantity: 1 }]
  for (const expectedPoints of [pointsBefore - 40, pointsBefore - 100 - 89]) {
    const { id: refund } = requestRefund(world, id, { type: RefundType.goods, parcelId: parcel!.id, pieces })
    advanceRefund(world, refund, RefundState.refunded)
    expect(points()).toBe(expectedPoints)
  }
})
