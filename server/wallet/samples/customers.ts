import { OrderState } from '../../../src/types/order'
import { RefundState, RefundType } from '../../../src/types/refund'
import { addSampleOrder, type SampleOrder } from '../../orders/samples/sampleOrder'
import { timeInDays, timeText } from '../../time'
import type { Account, Accounts } from '../../users/accounts'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'

/** Indexes in `fans` of the promoter's customers, and of the customers referred by the first three of them. */
const direct = [30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41]
const indirect = [42, 43, 44, 45, 46]
const DISTRIBUTORS_AMONG_THEM = 2

const promoterIn = (accounts: Accounts) => accounts.ableToSignIn().find(({ isDistriUser }) => isDistriUser === 2)!

/** Adds the customers referred by the sample promoter. The sample user is one of them. */
export function addSampleCustomers({ accounts, profiles }: World, { writerIds, sampleUserId }: People) {
  const promoter = promoterIn(accounts)
  const fan = (place: number) => accounts.byId(writerIds[place]!)!
  const customers = [accounts.byId(sampleUserId)!, ...direct.map(fan)]
  customers.forEach((customer, index) => {
    Object.assign(customer, { pid: promoter.id, createDate: timeText(timeInDays(-1.4 - index * 5.3)) })
    if (index > 0 && index <= DISTRIBUTORS_AMONG_THEM) customer.isDistriUser = 2
  })
  indirect.forEach((place, index) => {
    const pid = customers[1 + (index % 3)]!.id
    Object.assign(fan(place), { pid, createDate: timeText(timeInDays(-0.7 - index * 4.1)) })
  })
  profiles.set(promoter.id, { realName: '林森', cardNo: '310101199003077715', gender: 1, birthday: '1990-03-07' })
}

const S = OrderState
const moneyBack = { type: RefundType.money, state: RefundState.refunded }
type Purchase = SampleOrder & { by: number; isInSmallShop?: true }

/**
 * The customers' orders, oldest first, some of them in the promoter's small shop. `by` is the buyer's index in `fans`.
 */
const purchases: Purchase[] = [
  { by: 42, state: S.completed, ago: 41, goods: [1] },
  { by: 30, state: S.completed, ago: 38, goods: [6, 53] },
  { by: 31, state: S.completed, ago: 29, goods: [3] },
  { by: 33, state: S.completed, ago: 24, goods: [1], refund: moneyBack },
  { by: 34, state: S.completed, ago: 18, goods: [3, 53], isInSmallShop: true },
  { by: 43, state: S.completed, ago: 11, goods: [6] },
  { by: 32, state: S.completed, ago: 6, goods: [1, 3] },
  { by: 30, state: S.completed, ago: 1.3, goods: [6] },
  { by: 35, state: S.shipped, ago: 3.2, goods: [52], isInSmallShop: true },
  { by: 31, state: S.shipped, ago: 2.4, goods: [1] },
  { by: 44, state: S.toShip, ago: 1.2, goods: [3] },
  { by: 36, state: S.toShip, ago: 0.9, goods: [51], isInSmallShop: true, refund: moneyBack },
  { by: 37, state: S.toShip, ago: 0.2, goods: [1, 53] },
]

export function addSampleCommissions(world: World, { writerIds }: People) {
  const shop = promoterIn(world.accounts).listShopBase![0]!
  for (const { by, isInSmallShop, ...sample } of purchases) {
    const buyer: Account = world.accounts.byId(writerIds[by]!)!
    const receiver = { name: buyer.nickName, phone: `1390000${buyer.id}0`, address: '浙江省杭州市西湖区示例路 8 号' }
    const place = isInSmallShop && { merchantId: Number(shop.merchant_id), shopId: Number(shop.id) }
    addSampleOrder(world, buyer, receiver, { ...sample, ...place })
  }
}
