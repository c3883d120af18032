import type { ActivityType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import type { ShopOrder } from '../orders/orders'
import type { Orders } from '../orders/orderTable'
import { linesAfterRefunds } from '../orders/remainingGoods'
import { total } from '../shop/products'
import { type Row, Table } from '../table'
import { dateText } from '../time'

/** A SKU at a special price for a limited time. Amounts are in cents. */
export interface Activity {
  type: ActivityType
  /** Id of the operator's promotion, which can consist of several activities, for example one per SKU. */
  actId: number
  productId: number
  skuId: number
  price: number
  /** Bargains only: price before the first cut. */
  startPrice?: number
  quantity: number
  /** Simulated counts, to which the app's users add theirs by ordering or requesting a reminder. */
  initialSoldCount: number
  initialParticipantCount: number
  initialReminderCount: number
  maxBuy?: number
  /** Teams only: number of members required. */
  teamSize?: number
  /** Time limit of a bargain or team; one day by default. */
  activityRecordDurationMs?: number
  /** No simulated users join the bargain or team. */
  hasNoSimulatedUsers?: boolean
  /** Timestamp of the first start. In whole seconds, because times in responses have no fractions. */
  startsAt: number
  durationMs: number
  /** Recurring activities: time between two starts. Sales and purchase limits are counted per round. */
  intervalMs?: number
  /** The only store that offers the activity; all stores by default. */
  storeId?: number
}

/** Start and end of one run of an activity, as timestamps. */
interface Round {
  start: number
  end: number
}

/** Returns the round that the app shows: the running, the next or the last one. */
export function currentRound({ startsAt, durationMs, intervalMs = 0 }: Activity, now = Date.now()): Round {
  // For the first quarter of the break between two rounds, the activity is shown as ended, then as upcoming.
  const visibleFor = durationMs + (intervalMs - durationMs) / 4
  const rounds = intervalMs ? Math.max(0, Math.ceil((now - startsAt - visibleFor + 1) / intervalMs)) : 0
  const start = startsAt + rounds * intervalMs
  return { start, end: start + durationMs }
}
export const hasStarted = ({ start }: Round, now = Date.now()) => now >= start
export const hasEnded = ({ end }: Round, now = Date.now()) => now >= end

/** Whether the activity runs or starts on a day; 1 is today, 2 tomorrow. */
export function isOnDay(activity: Activity, day: number): boolean {
  const round = currentRound(activity)
  const isToday = day === 1 && hasStarted(round)
  // Add calendar days: with daylight saving time, not every day has 24 hours.
  const date = new Date()
  date.setDate(date.getDate() + day - 1)
  return isToday || dateText(new Date(round.start)) === dateText(date)
}

export class Activities extends Table<Activity> {
  constructor() {
    super('活动不存在')
  }
}

/** Number of pieces in these orders that were bought in the activity's current round, without refunded ones. */
function quantityInRound(orders: Row<ShopOrder>[], activity: Row<Activity>): number {
  const { start } = currentRound(activity)
  const ordersInRound = orders.filter((it) => it.state !== OrderState.cancelled && Number(it.createDate) >= start)
  const lines = ordersInRound.flatMap(linesAfterRefunds).filter(({ activityId }) => activityId === activity.id)
  return total(lines.map(({ quantity }) => quantity))
}
/** Number of pieces sold in the current round, plus `initialSoldCount`. Cancelled and refunded pieces don't count. */
export const soldQuantity = (orders: Orders, activity: Row<Activity>) =>
  activity.initialSoldCount + quantityInRound(orders.all(), activity)
export const boughtQuantity = (orders: Orders, activity: Row<Activity>, user: number) =>
  quantityInRound(
    orders.all().filter(({ userId }) => userId === user),
    activity,
  )
/** Whether the user has no orders, or only cancelled ones. */
export const isNewCustomer = (orders: Orders, user: number) =>
  !orders.all().some(({ userId, state }) => userId === user && state !== OrderState.cancelled)
