/** Bargains: friends lower the price of a product, each of them once. */
import { ActivityType } from '../../src/types/cart'
import { Dice } from '../chance'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import type { World } from '../world'
import type { Activity } from './activities'
import { strangers } from './guests'
import { isOver, missingOf, type Party } from './parties'

/** Number of cuts down to the lowest price. The last cut takes off exactly what is left. */
const CUTS = 6
/** Seconds until the first simulated friend cuts the price, and between two friends. */
const SOON = 8
const PAUSE = 3

function amountOf({ id, guests }: Row<Party>, missing: number): number {
  const left = CUTS - guests.length
  if (left <= 1) return missing
  const share = new Dice(`cut ${id} ${guests.length}`).whole(60, 140) / 100
  return Math.min(missing, Math.max(1, Math.round((missing / left) * share)))
}

/**
 * Cuts the price on behalf of a user. Returns the amount in cents; 0 if the bargain is over or already at its lowest
 * price.
 */
export function cut({ parties, activities }: World, id: number, userId: number, time = new Date()): number {
  const bargain = parties.get(id)
  const activity = activities.get(bargain.activityId)
  const missing = missingOf(bargain, activity)
  if (activity.type !== ActivityType.bargain || !missing || isOver(bargain, Number(time))) return 0
  if (bargain.guests.some((it) => it.userId === userId)) throw new Refusal('您已经砍过价了')
  const amount = amountOf(bargain, missing)
  parties.change(id, { guests: [...bargain.guests, { userId, time, cut: amount }] })
  return amount
}

/** Schedules simulated friends who cut the price one by one until it is at its lowest. */
export function inviteFriends(world: World, bargain: Row<Party>, activity: Activity) {
  if (activity.isLonely) return
  const friends = strangers(world, bargain.id, CUTS)
  for (const [index, friend] of friends.entries()) {
    const seconds = SOON + index * PAUSE
    const time = new Date(Date.now() + seconds * 1000)
    world.agenda.later(seconds, () => void cut(world, bargain.id, friend, time))
  }
}
