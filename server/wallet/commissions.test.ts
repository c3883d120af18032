import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { CommissionState } from '../../src/types/distribution'
import { DeliveryMode } from '../../src/types/shop'
import { Scheduler } from '../scheduler'
import { CartType } from '../../src/types/cart'
import { placeOrder } from '../orders/ordering'
import { awaitPayment, recordPayment } from '../orders/orderSteps'
import { receiveOrder, shipParcel } from '../orders/parcelSteps'
import { requestRefund, advanceRefund } from '../orders/refundSteps'
import { RefundState, RefundType } from '../../src/types/refund'
import type { Account } from '../users/accounts'
import { createWorld } from '../createWorld'
import type { World } from '../world'
import { earningsOf, earningsSummary } from './commissions'

/** Product ids. `OFFICIAL` costs 238 yuan; only official releases earn a commission. */
const [OFFICIAL, MERCHANDISE] = [3, 53]

let world: World
let distributor: Account
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  world = { ...createWorld(), scheduler: new Scheduler() }
  distributor = Object.assign(world.accounts.findOrCreateByMobile('13900000001'), { isDistriUser: 2 })
})
afterEach(() => vi.useRealTimers())

function buy(user: Account, recommenderId?: number) {
  const lines = [OFFICIAL, MERCHANDISE].map((productId) =>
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
  const balances = { couponIds: [], wallet: 0, offline: 0, appraisalType: 0, orderType: 1 }
  const id = placeOrder({ world, user }, lines, { ...receiver, ...balances, mode: DeliveryMode.mail, recommenderId })
  awaitPayment(world, id)
  recordPayment(world, id)
  return id
}
function deliver(id: number) {
  for (const { id: parcel } of world.orders.get(id).parcels) shipParcel(world, parcel)
  receiveOrder(world, id)
}
const summary = ({ id }: Account) => earningsSummary(world, id)
const statesAndAmounts = ({ id }: Account) => earningsOf(world, id).map(({ state, amount }) => [state, amount])
const { waiting, settled, cancelled } = CommissionState

test('a commission becomes available when the order is received, and is cancelled when it is refunded', () => {
  const friend = world.accounts.findOrCreateByMobile('13900000002')
  const id = buy(friend, distributor.id)
  expect(statesAndAmounts(distributor)).toEqual([[waiting, 11_90]])
  expect(summary(distributor)).toMatchObject({ waiting: 11_90, available: 0 })
  deliver(id)
  expect(statesAndAmounts(distributor)).toEqual([[settled, 11_90]])
  expect(summary(distributor)).toMatchObject({ waiting: 0, available: 11_90, total: 11_90 })

  const refund = requestRefund(world, id, { type: RefundType.money })
  advanceRefund(world, refund.id, RefundState.refunded)
  expect(statesAndAmounts(distributor)).toEqual([[cancelled, 11_90]])
  expect(summary(distributor)).toMatchObject({ waiting: 0, available: 0, total: 0 })
})

test('a customer stays with the distributor who referred them first, who also earns a share when the customer refers others', () => {
  const friend = Object.assign(world.accounts.findOrCreateByMobile('13900000002'), { isDistriUser: 2 })
  buy(friend, distributor.id)
  buy(friend, world.accounts.findOrCreateByMobile('13900000003').id)
  buy(world.accounts.findOrCreateByMobile('13900000004'), friend.id)
  expect(statesAndAmounts(distributor)).toEqual([
    [waiting, 4_76],
    [waiting, 11_90],
    [waiting, 11_90],
  ])
  expect(statesAndAmounts(friend)).toEqual([[waiting, 11_90]])
})
