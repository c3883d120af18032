import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppraisalType } from '../../src/types/checkout'
import { CommissionState, DistributorState } from '../../src/types/distribution'
import { DeliveryMode } from '../../src/types/shop'
import { Scheduler } from '../scheduler'
import { OrderType, CartType } from '../../src/types/cart'
import { placeOrder } from '../orders/ordering'
import { awaitPayment, recordPayment } from '../orders/orderSteps'
import { receiveOrder, shipParcel } from '../orders/parcelSteps'
import { requestRefund, advanceRefund } from '../orders/refundSteps'
import { RefundState, RefundType } from '../../src/types/refund'
import type { Account } from '../users/accounts'
import { createWorld } from '../createWorld'
import type { World } from '../world'
import { earningsOf, earningsSummary } from './commissions'

// Ids of products
/** Costs 238 yuan, and earns a commission because it is an official release. */
const OFFICIAL_RELEASE = 3
const MERCHANDISE = 53
/** In cents: 5 % of 238 yuan for the buyer's referrer, and 2 % for the referrer's own referrer. */
const DIRECT_COMMISSION = 11_90
const INDIRECT_COMMISSION = 4_76

let world: World
let distributor: Account
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  world = { ...createWorld(), scheduler: new Scheduler() }
  distributor = Object.assign(world.accounts.findOrCreateByMobile('13900000001'), {
    isDistriUser: DistributorState.distributor,
  })
})
afterEach(() => vi.useRealTimers())

/** Places and pays an order for both products, and returns its id. */
function buy(user: Account, referrerId: number) {
  const lines = [OFFICIAL_RELEASE, MERCHANDISE].map((productId) =>
    world.carts.add({
      userId: user.id,
      productId,
      skuId: world.products.get(productId).skus[0]!.id,
      quantity: 1,
      merchantId: 1,
      purchaseType: CartType.shop,
      isDirect: true,
    }),
  )
  const receiver = { name: '好友', phone: '13900000002', address: '上海市示例路 1 号', merchantId: 1, note: '' }
  const payment = { couponIds: [], wallet: 0, offline: 0 }
  const options = { appraisalType: AppraisalType.none, orderType: OrderType.ordinary, mode: DeliveryMode.mail }
  const id = placeOrder({ world, user }, lines, { ...receiver, ...payment, ...options, referrerId })
  awaitPayment(world, id)
  recordPayment(world, id)
  return id
}
function deliver(orderId: number) {
  for (const { id } of world.orders.get(orderId).parcels) shipParcel(world, id)
  receiveOrder(world, orderId)
}
const summary = ({ id }: Account) => earningsSummary(world, id)
const statesAndAmounts = ({ id }: Account) => earningsOf(world, id).map(({ state, amount }) => [state, amount])
const { waiting, settled, cancelled } = CommissionState

test('a commission can be withdrawn once the order is received, and is cancelled when the order is refunded', () => {
  const customer = world.accounts.findOrCreateByMobile('13900000002')
  const id = buy(customer, distributor.id)
  expect(statesAndAmounts(distributor)).toEqual([[waiting, DIRECT_COMMISSION]])
  expect(summary(distributor)).toMatchObject({ waiting: DIRECT_COMMISSION, available: 0 })
  deliver(id)
  expect(statesAndAmounts(distributor)).toEqual([[settled, DIRECT_COMMISSION]])
  expect(summary(distributor)).toMatchObject({ waiting: 0, available: DIRECT_COMMISSION, total: DIRECT_COMMISSION })

  const refund = requestRefund(world, id, { type: RefundType.money })
  advanceRefund(world, refund.id, RefundState.refunded)
  expect(statesAndAmounts(distributor)).toEqual([[cancelled, DIRECT_COMMISSION]])
  expect(summary(distributor)).toMatchObject({ waiting: 0, available: 0, total: 0 })
})

test('the first referrer earns from all orders of a customer, and a smaller share from users whom the customer refers', () => {
  const customer = Object.assign(world.accounts.findOrCreateByMobile('13900000002'), {
    isDistriUser: DistributorState.distributor,
  })
  const laterReferrer = world.accounts.findOrCreateByMobile('13900000003')
  const customersFriend = world.accounts.findOrCreateByMobile('13900000004')
  buy(customer, distributor.id)
  buy(customer, laterReferrer.id)
  buy(customersFriend, customer.id)
  expect(statesAndAmounts(distributor)).toEqual([
    [waiting, INDIRECT_COMMISSION],
    [waiting, DIRECT_COMMISSION],
    [waiting, DIRECT_COMMISSION],
  ])
  expect(statesAndAmounts(customer)).toEqual([[waiting, DIRECT_COMMISSION]])
})
