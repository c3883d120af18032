import { TeamState } from '../../src/types/activityRecords'
import { OrderState } from '../../src/types/order'
import type { ShopOrder } from '../orders/orders'
import type { Orders } from '../orders/orderTable'
import { total } from '../shop/products'
import { type Row, Table } from '../table'
import type { Activity } from './activities'

/** A user who has cut the price of a bargain, or a member of a team. */
interface Guest {
  userId: number
  time: Date
  /** Bargains only: amount cut off, in cents. */
  cutAmount?: number
}

/** A bargain or a team, in which users unlock the price of an activity together. */
export interface ActivityRecord {
  activityId: number
  /** The user who started it. */
  userId: number
  startsAt: number
  endsAt: number
  /** Bargains: everyone who has cut the price. Teams: simulated members only; users join a team by ordering. */
  guests: Guest[]
  /** Progress of a team. Bargains don't use it. */
  state: TeamState
}

export class ActivityRecords extends Table<ActivityRecord> {
  constructor() {
    super('该活动记录不存在')
  }
  change(id: number, fields: Partial<ActivityRecord>): Row<ActivityRecord> {
    return this.put(id, { ...this.get(id), ...fields })
  }
}

interface WorldOrders {
  orders: Orders
}

export const hasExpired = ({ endsAt }: ActivityRecord, now = Date.now()) => now >= endsAt

/** Orders placed through this bargain or team, except cancelled ones. */
export const ordersInActivityRecord = ({ orders }: WorldOrders, { id }: Row<ActivityRecord>): Row<ShopOrder>[] =>
  orders.all().filter(({ activityRecordId, state }) => activityRecordId === id && state !== OrderState.cancelled)
export const findUserOrder = (world: WorldOrders, activityRecord: Row<ActivityRecord>, user?: number) =>
  ordersInActivityRecord(world, activityRecord).find(({ userId }) => userId === user)

/** Members of a team, its starter first. Cancelled orders free their place. */
export function membersOf(world: WorldOrders, team: Row<ActivityRecord>): Guest[] {
  const buyers = ordersInActivityRecord(world, team).map(({ userId, createDate }) => ({ userId, time: createDate }))
  const isStarter = ({ userId }: Guest) => Number(userId === team.userId)
  return [...team.guests, ...buyers].sort((a, b) => isStarter(b) - isStarter(a) || Number(a.time) - Number(b.time))
}
export const freePlaceCount = (world: WorldOrders, team: Row<ActivityRecord>, { teamSize = 0 }: Activity) =>
  Math.max(0, teamSize - membersOf(world, team).length)

/** Amount in cents by which users have lowered a bargain's price so far. */
export const totalCut = ({ guests }: ActivityRecord) => total(guests.map(({ cutAmount = 0 }) => cutAmount))
/** Amount in cents between a bargain's current price and its lowest price. */
export const remainingCutAmount = (bargain: ActivityRecord, { startPrice = 0, price }: Activity) =>
  Math.max(0, startPrice - price - totalCut(bargain))
