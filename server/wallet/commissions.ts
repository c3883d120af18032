/**
 * Earnings from other users' orders. Distributors earn commissions when customers whom they have referred buy
 * official releases; owners of small shops earn a service fee on their shop's orders. Earnings are added to the
 * `earnings` balance once the buyer has received everything, and can then be withdrawn. Refunds deduct the
 * corresponding part.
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
 * Share of the price by type of earning: `direct` for the buyer's referrer, `indirect` for the referrer's own referrer,
 * and `shop` for the owner of the small shop.
 */
const rates = { direct: 0.05, indirect: 0.02, shop: 0.03 }
type EarningType = keyof typeof rates

/** Earning per unit sold, in cents. Only official releases earn commissions; all goods earn the shop's service fee. */
export const earningPerUnit = (type: EarningType, { isOfficial }: Goods, price: number) =>
  type === 'shop' || isOfficial ? Math.round(price * rates[type]) : 0

const movementKind = (type: EarningType) => (type === 'shop' ? 'shopFee' : 'reward')
const movementTitles = { reward: '分销佣金', shopFee: '小店服务费' }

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
 * Returns the ids of the buyer's referrer and of the referrer's own referrer, if they are distributors. The order
 * stores them, so that later changes don't affect its commissions.
 */
export function referrersOf({ accounts }: World, buyer: Account): ShopOrder['referrers'] {
  const direct = accounts.byId(Number(buyer.pid))
  const indirect = accounts.byId(Number(direct?.pid))
  const idOfDistributor = (it?: Account) =>
    it && it.isDistriUser === DistributorState.distributor && it !== buyer ? it.id : undefined
  return { direct: idOfDistributor(direct), indirect: idOfDistributor(indirect) }
}

function earnersOf({ accounts }: World, { referrers, shopId }: ShopOrder): { type: EarningType; userId: number }[] {
  const shopOwner = shopId ? ownerOfSmallShop(accounts, shopId) : undefined
  const earners = [
    { type: 'direct', userId: referrers.direct },
    { type: 'indirect', userId: referrers.indirect },
    { type: 'shop', userId: shopOwner?.id },
  ] as const
  return earners.flatMap(({ type, userId }) => (userId ? [{ type, userId }] : []))
}

/** In cents. */
const earningFromParcels = (order: ShopOrder, type: EarningType, parcels: Parcel[]) =>
  total(
    parcels
      .flatMap(({ items }) => items)
      .map((it) => {
        const { goods, price }: OrderedLine = lineOf(order, it)
        return it.quantity * earningPerUnit(type, goods, price)
      }),
  )

/** Ledger movements that have booked an earning or deducted it again, newest first. */
const movementsOf = (ledger: Ledger, userId: number, orderId: number, type: EarningType): Movement[] =>
  ledger
    .history('earnings', userId)
    .filter(({ kind, reference }) => kind === movementKind(type) && reference === String(orderId))

/**
 * Books the earnings from an order, or adjusts them to what its buyer has kept after refunds. Has no effect until the
 * buyer has received everything, and can be called repeatedly.
 */
export function settleEarnings(world: World, orderId: number, time = new Date()) {
  const { ledger } = world
  const order = world.orders.get(orderId)
  const keptParcels = remainingParcels(order)
  const isReceived = keptParcels.every(({ state }) => state === ShipmentState.completed)
  if (!isReceived) return
  for (const { type, userId } of earnersOf(world, order)) {
    const bookedAmount = total(movementsOf(ledger, userId, orderId, type).map(({ change }) => change))
    const difference = earningFromParcels(order, type, keptParcels) - bookedAmount
    const kind = movementKind(type)
    const title = difference < 0 ? `订单退款，收回${movementTitles[kind]}` : movementTitles[kind]
    // Earnings that have already been withdrawn can't be deducted.
    const change = Math.max(difference, -ledger.balance('earnings', userId))
    ledger.book('earnings', userId, { kind, title, reference: String(orderId), change }, time)
  }
}

function toEarning({ ledger }: World, userId: number, order: Row<ShopOrder>, type: EarningType): Earning {
  const dueAmount = earningFromParcels(order, type, remainingParcels(order))
  const movements = movementsOf(ledger, userId, order.id, type)
  const fields = { order, type, time: movements.at(-1)?.time ?? order.payTime! }
  // If everything was refunded, shows what the order would have earned.
  if (!dueAmount)
    return { ...fields, state: CommissionState.cancelled, amount: earningFromParcels(order, type, order.parcels) }
  if (movements.length === 0) return { ...fields, state: CommissionState.waiting, amount: dueAmount }
  return { ...fields, state: CommissionState.settled, amount: total(movements.map(({ change }) => change)) }
}

/** The user's earnings, including cancelled ones, latest order first. */
export const earningsOf = (world: World, userId: number): Earning[] =>
  world.orders
    .all()
    .filter(({ payTime }) => payTime)
    .flatMap((order) =>
      earnersOf(world, order)
        .filter((earner) => earner.userId === userId)
        .map(({ type }) => toEarning(world, userId, order, type)),
    )
    .filter(({ amount }) => amount > 0)
    .reverse()
    .sort((a, b) => b.order.createDate.getTime() - a.order.createDate.getTime())

export const totalAmount = (earnings: Earning[]) => total(earnings.map(({ amount }) => amount))

/** Totals for the pages about earnings, in cents. */
export function earningsSummary(world: World, userId: number) {
  const movements = world.ledger.history('earnings', userId)
  const earningMovements = movements.filter(({ kind }) => kind === 'reward' || kind === 'shopFee')
  const totalEarned = total(earningMovements.map(({ change }) => change))
  const available = world.ledger.balance('earnings', userId)
  const paidWithdrawals = world.withdrawals.of(userId).filter(({ state }) => state === WithdrawState.paid)
  return {
    total: totalEarned,
    available,
    withdrawn: total(paidWithdrawals.map(({ amount }) => amount)),
    waiting: totalAmount(earningsOf(world, userId).filter(({ state }) => state === CommissionState.waiting)),
  }
}
