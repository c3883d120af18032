import { TeamState } from '../../src/types/activityRecords'
import { OrderState } from '../../src/types/order'
import type { ShopOrder } from '../orders/orders'
import type { Orders } from '../orders/orderTable'
import { total } from '../shop/products'
import { type Row, Table } from '../table'
import type { Activity } from './activities'

interface TeamMember {
  userId: number
  time: Date
}

/** Cut of a bargain's price by one user. */
interface Cut {
  userId: number
  time: Date
  /** In cents. */
  amount: number
}

/** A bargain or a team, in which users unlock the price of an activity together. */
export interface ActivityRecord {
  activityId: number
  /** The user who started the bargain or team. */
  userId: number
  startsAt: number
  endsAt: number
  /** Bargains only. */
  cuts: Cut[]
  /** Teams only. The other members are the users who have ordered through the team. */
  simulatedMembers: TeamMember[]
  /** Teams only; bargains stay in the state `forming`. */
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

/** The part of `World` that the following functions need. Importing `World` would be circular. */
interface WorldOrders {
  orders: Orders
}

export const hasExpired = ({ endsAt }: ActivityRecord, now = Date.now()) => now >= endsAt

/** Orders placed through this bargain or team, except cancelled ones. */
export const ordersInActivityRecord = ({ orders }: WorldOrders, { id }: Row<ActivityRecord>): Row<ShopOrder>[] =>
  orders.all().filter(({ activityRecordId, state }) => activityRecordId === id && state !== OrderState.cancelled)
export const findUserOrder = (world: WorldOrders, activityRecord: Row<ActivityRecord>, userId?: number) =>
  ordersInActivityRecord(world, activityRecord).find((it) => it.userId === userId)

/** Members of a team, its starter first. Cancelled orders free their place. */
export function membersOf(world: WorldOrders, team: Row<ActivityRecord>): TeamMember[] {
  const buyers = ordersInActivityRecord(world, team).map(({ userId, createDate }) => ({ userId, time: createDate }))
  const members = [...team.simulatedMembers, ...buyers].sort((a, b) => Number(a.time) - Number(b.time))
  const isStarter = ({ userId }: TeamMember) => userId === team.userId
  return [...members.filter(isStarter), ...members.filter((it) => !isStarter(it))]
}
export const freePlaceCount = (world: WorldOrders, team: Row<ActivityRecord>, { teamSize = 0 }: Activity) =>
  Math.max(0, teamSize - membersOf(world, team).length)

/** Amount in cents by which users have lowered a bargain's price so far. */
export const totalCut = ({ cuts }: ActivityRecord) => total(cuts.map(({ amount }) => amount))
/** Amount in cents between a bargain's current price and its lowest price. */
export const remainingCutAmount = (bargain: ActivityRecord, { startPrice = 0, price }: Activity) =>
  Math.max(0, startPrice - price - totalCut(bargain))
