import { OrderState } from '../../../src/types/order'
import { RefundState, RefundType } from '../../../src/types/refund'
import { addSampleOrder, type SampleOrder } from '../../orders/samples/sampleOrder'
import { timeInDays, timeText } from '../../time'
import type { Account, Accounts } from '../../users/accounts'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'

/** The promoter's customers, as indexes in `People.writerIds`. */
const directCustomers = [30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41]
/** Customers referred by the first three direct customers. */
const indirectCustomers = [42, 43, 44, 45, 46]
const DISTRIBUTOR_COUNT = 2

const findPromoter = (accounts: Accounts) => accounts.ableToSignIn().find(({ isDistriUser }) => isDistriUser === 2)!

/** Adds the customers referred by the sample promoter. The sample user is one of them. */
export function addSampleCustomers({ accounts, profiles }: World, { writerIds, sampleUserId }: People) {
  const promoter = findPromoter(accounts)
  const customerAt = (place: number) => accounts.byId(writerIds[place]!)!
  const customers = [accounts.byId(sampleUserId)!, ...directCustomers.map(customerAt)]
  customers.forEach((customer, index) => {
    Object.assign(customer, { pid: promoter.id, createDate: timeText(timeInDays(-1.4 - index * 5.3)) })
    if (index > 0 && index <= DISTRIBUTOR_COUNT) customer.isDistriUser = 2
  })
  indirectCustomers.forEach((place, index) => {
    const pid = customers[1 + (index % 3)]!.id
    Object.assign(customerAt(place), { pid, createDate: timeText(timeInDays(-0.7 - index * 4.1)) })
  })
  profiles.set(promoter.id, { realName: '林森', cardNo: '310101199003077715', gender: 1, birthday: '1990-03-07' })
}

const S = OrderState
const fullRefund = { type: RefundType.money, state: RefundState.refunded }
type Purchase = SampleOrder & { buyerIndex: number; isInSmallShop?: true }

/** Orders of the customers, some of them in the promoter's small shop. `buyerIndex` refers to `People.writerIds`. */
const purchases: Purchase[] = [
  { buyerIndex: 42, state: S.completed, daysAgo: 41, productIds: [1] },
  { buyerIndex: 30, state: S.completed, daysAgo: 38, productIds: [6, 53] },
  { buyerIndex: 31, state: S.completed, daysAgo: 29, productIds: [3] },
  { buyerIndex: 33, state: S.completed, daysAgo: 24, productIds: [1], refund: fullRefund },
  { buyerIndex: 34, state: S.completed, daysAgo: 18, productIds: [3, 53], isInSmallShop: true },
  { buyerIndex: 43, state: S.completed, daysAgo: 11, productIds: [6] },
  { buyerIndex: 32, state: S.completed, daysAgo: 6, productIds: [1, 3] },
  { buyerIndex: 30, state: S.completed, daysAgo: 1.3, productIds: [6] },
  { buyerIndex: 35, state: S.shipped, daysAgo: 3.2, productIds: [52], isInSmallShop: true },
  { buyerIndex: 31, state: S.shipped, daysAgo: 2.4, productIds: [1] },
  { buyerIndex: 44, state: S.toShip, daysAgo: 1.2, productIds: [3] },
  { buyerIndex: 36, state: S.toShip, daysAgo: 0.9, productIds: [51], isInSmallShop: true, refund: fullRefund },
  { buyerIndex: 37, state: S.toShip, daysAgo: 0.2, productIds: [1, 53] },
]

export function addSampleCommissions(world: World, { writerIds }: People) {
  const shop = findPromoter(world.accounts).listShopBase![0]!
  for (const { buyerIndex, isInSmallShop, ...sample } of purchases) {
    const buyer: Account = world.accounts.byId(writerIds[buyerIndex]!)!
    const receiver = { name: buyer.nickName, phone: `1390000${buyer.id}0`, address: '浙江省杭州市西湖区示例路 8 号' }
    const shopFields = isInSmallShop && { merchantId: Number(shop.merchant_id), shopId: Number(shop.id) }
    addSampleOrder(world, buyer, receiver, { ...sample, ...shopFields })
  }
}
