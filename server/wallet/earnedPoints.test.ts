import { expect, test } from 'vitest'
import { OrderType, CartType } from '../../src/types/cart'
import { AppraisalType } from '../../src/types/checkout'
import { OrderState } from '../../src/types/order'
import { PointsSource } from '../../src/types/points'
import { RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { placeOrder } from '../orders/ordering'
import { recordPayment } from '../orders/orderSteps'
import { receiveOrder, shipParcel } from '../orders/parcelSteps'
import { requestRefund, advanceRefund } from '../orders/refundSteps'
import { createWorld } from '../createWorld'
import { SAMPLE_MOBILE } from '../users/accounts'

/** Costs 39.90 yuan. */
const PRODUCT_ID = 53

test('a buyer earns one point per yuan for a completed order, 100 more for the first one, and loses them after a refund', () => {
  const world = createWorld()
  const buyer = world.accounts.findOrCreateByMobile(SAMPLE_MOBILE).id
  const newestMovementsFirst = () => world.ledger.history('points', buyer)
  const paidYuan = (orderId: number) => {
    const { due, wallet, offline } = world.orders.get(orderId).amounts
    return Math.floor((due + wallet + offline) / 100)
  }
  const firstReward = newestMovementsFirst()
    .filter(({ source }) => source === PointsSource.order)
    .at(-1)!
  expect(firstReward.change).toBe(100 + paidYuan(Number(firstReward.reference)))

  const { id } = world.orders
    .of(buyer)
    .find(
      ({ state, orderType, refunds }) =>
        state === OrderState.shipped && orderType === OrderType.ordinary && !refunds.length,
    )!
  const balanceBefore = world.ledger.balance('points', buyer)
  receiveOrder(world, id)
  expect(world.ledger.balance('points', buyer)).toBe(balanceBefore + paidYuan(id))
  const refund = requestRefund(world, id, { type: RefundType.goods })
  advanceRefund(world, refund.id, RefundState.refunded)
  expect(newestMovementsFirst()[0]).toMatchObject({
    source: PointsSource.orderReturned,
    change: -paidYuan(id),
    balance: balanceBefore,
  })
})

test('returning one of two items deducts the points for its price; returning the last one also deducts the first-order bonus', () => {
  const world = createWorld()
  const user = world.accounts.findOrCreateByMobile('13900000009')
  const line = world.carts.add({
    userId: user.id,
    productId: PRODUCT_ID,
    skuId: world.products.get(PRODUCT_ID).skus[0]!.id,
    quantity: 2,
    merchantId: 1,
    purchaseType: CartType.shop,
    isDirect: true,
  })
  const receiver = { name: '乐迷', phone: '13900000009', address: '上海市示例路 1 号', merchantId: 1, note: '' }
  const payment = { couponIds: [], wallet: 0, offline: 0 }
  const options = { appraisalType: AppraisalType.none, orderType: OrderType.ordinary, mode: DeliveryMode.mail }
  const id = placeOrder({ world, user }, [line], { ...receiver, ...payment, ...options })
  recordPayment(world, id)
  const [parcel] = world.orders.get(id).parcels
  shipParcel(world, parcel!.id)
  receiveOrder(world, id)
  const points = () => world.ledger.balance('points', user.id)
  const pointsBefore = points()
  const oneUnit = [{ parcelId: parcel!.id, lineId: parcel!.items[0]!.lineId, quantity: 1 }]
  // The order costs 89.80 yuan with shipping and has earned 89 points and the bonus of 100. After the first return, the
  // buyer has paid 49.90 yuan and keeps 49 points and the bonus.
  const pointsAfterFirstReturn = pointsBefore - 40
  const pointsAfterLastReturn = pointsBefore - 89 - 100
  for (const expectedPoints of [pointsAfterFirstReturn, pointsAfterLastReturn]) {
    const { id: refund } = requestRefund(world, id, { type: RefundType.goods, parcelId: parcel!.id, items: oneUnit })
    advanceRefund(world, refund, RefundState.refunded)
    expect(points()).toBe(expectedPoints)
  }
})
