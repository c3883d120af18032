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
export interface Party {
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

export class Parties extends Table<Party> {
  constructor() {
    super('该活动记录不存在')
  }
  change(id: number, fields: Partial<Party>): Row<Party> {
    return this.put(id, { ...this.get(id), ...fields })
  }
}

interface WorldOrders {
  orders: Orders
}

export const isOver = ({ endsAt }: Party, now = Date.now()) => now >= endsAt

/** Orders placed through this bargain or team, except cancelled ones. */
export const ordersInParty = ({ orders }: WorldOrders, { id }: Row<Party>): Row<ShopOrder>[] =>
  orders.all().filter(({ partyId, state }) => partyId === id && state !== OrderState.cancelled)
export const orderInParty = (world: WorldOrders, party: Row<Party>, user?: number) =>
  ordersInParty(world, party).find(({ userId }) => userId === user)

/** Members of a team, its starter first. Cancelled orders free their place. */
export function membersOf(world: WorldOrders, team: Row<Party>): Guest[] {
  const buyers = ordersInParty(world, team).map(({ userId, createDate }) => ({ userId, time: createDate }))
  const isStarter = ({ userId }: Guest) => Number(userId === team.userId)
  return [...team.guests, ...buyers].sort((a, b) => isStarter(b) - isStarter(a) || Number(a.time) - Number(b.time))
}
export const freePlaceCount = (world: WorldOrders, team: Row<Party>, { teamSize = 0 }: Activity) =>
  Math.max(0, teamSize - membersOf(world, team).length)

/** Amount in cents by which users have lowered a bargain's price so far. */
export const totalCut = ({ guests }: Party) => total(guests.map(({ cutAmount = 0 }) => cutAmount))
/** Amount in cents between a bargain's current price and its lowest price. */
export const remainingAmount = (bargain: Party, { startPrice = 0, price }: Activity) =>
  Math.max(0, startPrice - price - totalCut(bargain))
