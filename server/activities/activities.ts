import type { ActivityType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import type { ShopOrder } from '../orders/orders'
import type { Orders } from '../orders/orderTable'
import { keptLines } from '../orders/whatIsLeft'
import { total } from '../shop/products'
import { type Row, Table } from '../table'
import { dateText } from '../time'

/** A product on special terms for a while. Amounts are in cents. */
export interface Activity {
  type: ActivityType
  /** Several SKUs may belong to one activity. */
  actId: number
  productId: number
  skuId: number
  price: number
  /** On bargains: from where the price is cut down. */
  startPrice?: number
  quantity: number
  /** What others have bought before the server started, how many have taken part, and how many want to be reminded. */
  sold: number
  people: number
  reminders: number
  maxBuy?: number
  /** How many make a team. */
  teamSize?: number
  /** How long a bargain or a team has time, if not a day, in milliseconds; and whether nobody ever joins in. */
  partyLasts?: number
  isLonely?: boolean
  /** Whole seconds, in milliseconds, like the durations: answers have no parts of a second. */
  startsAt: number
  lasts: number
  /** How long after a start the next one follows, and everything begins anew. */
  every?: number
  /** The only store that has it. */
  storeId?: number
}

/** The time in which an activity runs: now, next, or the last time. */
interface Span {
  start: number
  end: number
}

export function spanOf({ startsAt, lasts, every = 0 }: Activity, now = Date.now()): Span {
  // For a quarter of the pause everybody sees that it is over, then the next one is announced.
  const stands = lasts + (every - lasts) / 4
  const rounds = every ? Math.max(0, Math.ceil((now - startsAt - stands + 1) / every)) : 0
  const start = startsAt + rounds * every
  return { start, end: start + lasts }
}
export const hasStarted = ({ start }: Span, now = Date.now()) => now >= start
export const hasEnded = ({ end }: Span, now = Date.now()) => now >= end

/** What runs on a day, or begins on it; today is 1. */
export function isOn(activity: Activity, day: number): boolean {
  const span = spanOf(activity)
  const isToday = day === 1 && hasStarted(span)
  // Not every day has 24 hours.
  const wanted = new Date()
  wanted.setDate(wanted.getDate() + day - 1)
  return isToday || dateText(new Date(span.start)) === dateText(wanted)
}

export class Activities extends Table<Activity> {
  constructor() {
    super('活动不存在')
  }
}

/** The pieces that some orders have taken of an activity, those of its present round alone. */
function taken(orders: Row<ShopOrder>[], activity: Row<Activity>): number {
  const { start } = spanOf(activity)
  const inTime = orders.filter((it) => it.state !== OrderState.cancelled && Number(it.createDate) >= start)
  const lines = inTime.flatMap(keptLines).filter(({ activityId }) => activityId === activity.id)
  return total(lines.map(({ quantity }) => quantity))
}
/** How many have been sold; an order that is cancelled or paid back returns its pieces. */
export const soldOf = (orders: Orders, activity: Row<Activity>) => activity.sold + taken(orders.all(), activity)
export const boughtBy = (orders: Orders, activity: Row<Activity>, user: number) =>
  taken(
    orders.all().filter(({ userId }) => userId === user),
    activity,
  )
/** Prices for new customers are for those who have never ordered. */
export const isNewCustomer = (orders: Orders, user: number) =>
  !orders.all().some(({ userId, state }) => userId === user && state !== OrderState.cancelled)
