/**
 * Earnings from other users' purchases: commissions when referred customers buy official releases, and the service fees
 * of small shops. They are added to the `earnings` balance once the buyer has received everything, and can then be
 * withdrawn. Refunds deduct the corresponding part.
 */
import { ShipmentState } from '../../src/types/order'
import { CommissionState, DistributorState } from '../../src/types/distribution'
import { WithdrawState } from '../../src/types/withdrawal'
import { lineOf, type OrderedLine, type ShopOrder } from '../orders/orders'
import { remainingParcels } from '../orders/remainingGoods'
import type { Parcel } from '../orders/parcels'
import { type Goods, total } from '../shop/products'
import { ownerOfSmallShop } from '../shop/smallShops'
import type { Row } from '../table'
import type { Account } from '../users/accounts'
import type { World } from '../world'
import type { Ledger, Movement } from './ledger'

/**
 * Share of the price. `direct` is for the buyer's recommender, `indirect` for the recommender of that user, and `shop`
 * for the owner of the small shop.
 */
const rates = { direct: 0.05, indirect: 0.02, shop: 0.03 }
type EarningType = keyof typeof rates

/** Earnings per piece, in cents. */
export const earningPerPiece = (type: EarningType, { isOfficial }: Goods, price: number) =>
  type === 'shop' || isOfficial ? Math.round(price * rates[type]) : 0

const movementKind = (type: EarningType) => (type === 'shop' ? 'shopFee' : 'reward')
const titles = { reward: '分销佣金', shopFee: '小店服务费' }

export interface Earning {
  order: Row<ShopOrder>
  type: EarningType
  /** One of `CommissionState`. */
  state: number
  /** In cents. */
  amount: number
  /** Time of the settlement; until then, time of the payment. */
  time: Date
}

/**
 * The buyer's recommender and that user's own recommender, if they are distributors. Stored in the order, so that later
 * referrals don't affect it.
 */
export function promotersOf({ accounts }: World, buyer: Account): ShopOrder['promoters'] {
  const direct = accounts.byId(Number(buyer.pid))
  const indirect = accounts.byId(Number(direct?.pid))
  const earns = (it?: Account) =>
    it && it.isDistriUser === DistributorState.distributor && it !== buyer ? it.id : undefined
  return { direct: earns(direct), indirect: earns(indirect) }
}

function earners({ accounts }: World, { promoters, shopId }: ShopOrder): [EarningType, number][] {
  const shop = shopId && ownerOfSmallShop(accounts, shopId)?.id
  const earnerIds = Object.entries({ ...promoters, shop }) as [EarningType, number | undefined][]
  return earnerIds.flatMap(([type, userId]) => (userId ? [[type, userId]] : []))
}

const earningFromParcels = (order: ShopOrder, type: EarningType, parcels: Parcel[]) =>
  total(
    parcels
      .flatMap(({ pieces }) => pieces)
      .map((it) => {
        const { goods, price }: OrderedLine = lineOf(order, it)
        return it.quantity * earningPerPiece(type, goods, price)
      }),
  )

const movementsOf = (ledger: Ledger, userId: number, order: number, type: EarningType): Movement[] =>
  ledger
    .history('earnings', userId)
    .filter(({ kind, reference }) => kind === movementKind(type) && reference === String(order))

/**
 * Adjusts the earnings from an order to what its buyer has kept. Has no effect until the buyer has received everything,
 * and can be called repeatedly.
 */
export function settleEarnings(world: World, id: number, time = new Date()) {
  const { ledger } = world
  const order = world.orders.get(id)
  const remaining = remainingParcels(order)
  const isReceived = remaining.every(({ state }) => state === ShipmentState.completed)
  if (!isReceived) return
  for (const [type, userId] of earners(world, order)) {
    const booked = total(movementsOf(ledger, userId, id, type).map(({ change }) => change))
    const difference = earningFromParcels(order, type, remaining) - booked
    const kind = movementKind(type)
    const title = difference < 0 ? `订单退款，收回${titles[kind]}` : titles[kind]
    // Earnings that have already been withdrawn can't be deducted.
    const change = Math.max(difference, -ledger.balance('earnings', userId))
    ledger.book('earnings', userId, { kind, title, reference: String(id), change }, time)
  }
}

function toEarning({ ledger }: World, userId: number, order: Row<ShopOrder>, type: EarningType): Earning {
  const dueAmount = earningFromParcels(order, type, remainingParcels(order))
  const movements = movementsOf(ledger, userId, order.id, type)
  const fields = { order, type, time: movements.at(-1)?.time ?? order.payTime! }
  if (!dueAmount)
    return { ...fields, state: CommissionState.cancelled, amount: earningFromParcels(order, type, order.parcels) }
  if (movements.length === 0) return { ...fields, state: CommissionState.waiting, amount: dueAmount }
  return { ...fields, state: CommissionState.settled, amount: total(movements.map(({ change }) => change)) }
}

/** All earnings of a user, including cancelled ones, sorted by the date of the order, newest first. */
export const earningsOf = (world: World, userId: number): Earning[] =>
  world.orders
    .all()
    .filter(({ payTime }) => payTime)
    .flatMap((order) =>
      earners(world, order)
        .filter(([, earner]) => earner === userId)
        .map(([type]) => toEarning(world, userId, order, type)),
    )
    .filter(({ amount }) => amount > 0)
    .reverse()
    .sort((a, b) => b.order.createDate.getTime() - a.order.createDate.getTime())

export const amountOf = (earnings: Earning[]) => total(earnings.map(({ amount }) => amount))

/** Totals shown on all pages about earnings, in cents. */
export function earningsSummary(world: World, userId: number) {
  const movements = world.ledger.history('earnings', userId)
  const earningMovements = movements.filter(({ kind }) => kind === 'reward' || kind === 'shopFee')
  const totalEarned = total(earningMovements.map(({ change }) => change))
  const available = world.ledger.balance('earnings', userId)
  const paidOut = world.withdrawals.of(userId).filter(({ state }) => state === WithdrawState.paid)
  return {
    total: totalEarned,
    available,
    withdrawn: total(paidOut.map(({ amount }) => amount)),
    waiting: amountOf(earningsOf(world, userId).filter(({ state }) => state === CommissionState.waiting)),
  }
}
