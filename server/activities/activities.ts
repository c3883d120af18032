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
  /** Id of the promotion to which the activity belongs. A promotion can have several, for example one per SKU. */
  actId: number
  productId: number
  skuId: number
  price: number
  /** Bargains only: price before the first cut. */
  startPrice?: number
  quantity: number
  /** Counts at the server's start. Orders and reminders of the app's users are added to them. */
  initialSoldCount: number
  initialParticipantCount: number
  initialReminderCount: number
  /** Purchase limit per user; no limit by default. */
  maxBuy?: number
  /** Teams only: number of members required. */
  teamSize?: number
  /** Time limit of a bargain or team; one day by default. */
  activityRecordDurationMs?: number
  /** Bargains and teams only: the server simulates no friends who cut the price or join the team. */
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
  const visibleMs = durationMs + (intervalMs - durationMs) / 4
  const roundIndex = intervalMs ? Math.max(0, Math.ceil((now - startsAt - visibleMs + 1) / intervalMs)) : 0
  const start = startsAt + roundIndex * intervalMs
  return { start, end: start + durationMs }
}
export const hasStarted = ({ start }: Round, now = Date.now()) => now >= start
export const hasEnded = ({ end }: Round, now = Date.now()) => now >= end

/** Day 1 is today, day 2 tomorrow. Activities are listed on the day of their start, and today if they have started. */
export function isListedOnDay(activity: Activity, day: number): boolean {
  const round = currentRound(activity)
  if (day === 1 && hasStarted(round)) return true
  // Add calendar days: with daylight saving time, not every day has 24 hours.
  const date = new Date()
  date.setDate(date.getDate() + day - 1)
  return dateText(new Date(round.start)) === dateText(date)
}

export class Activities extends Table<Activity> {
  constructor() {
    super('活动不存在')
  }
}

/** Units ordered in the activity's current round, paid or not. Cancelled and refunded units don't count. */
function quantityInRound(orders: Row<ShopOrder>[], activity: Row<Activity>): number {
  const { start } = currentRound(activity)
  const ordersInRound = orders.filter((it) => it.state !== OrderState.cancelled && Number(it.createDate) >= start)
  const lines = ordersInRound.flatMap(linesAfterRefunds).filter(({ activityId }) => activityId === activity.id)
  return total(lines.map(({ quantity }) => quantity))
}
/** Units ordered in the current round, plus `initialSoldCount`. */
export const orderedQuantity = (orders: Orders, activity: Row<Activity>) =>
  activity.initialSoldCount + quantityInRound(orders.all(), activity)
export const quantityBoughtBy = (orders: Orders, activity: Row<Activity>, userId: number) =>
  quantityInRound(
    orders.all().filter((it) => it.userId === userId),
    activity,
  )
/** Whether the user has no orders, or only cancelled ones. */
export const isNewCustomer = (orders: Orders, userId: number) =>
  !orders.all().some((it) => it.userId === userId && it.state !== OrderState.cancelled)
