/** Prices that friends cut down, each of them once. */
import { ActivityType } from '../../src/types/cart'
import { Dice } from '../chance'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import type { World } from '../world'
import type { Activity } from './activities'
import { strangers } from './guests'
import { isOver, missingOf, type Party } from './parties'

/** How many cuts lead to the lowest price; the last one lands exactly on it. */
const CUTS = 6
/** Seconds until the first friend comes, and between two of them. */
const SOON = 8
const PAUSE = 3

function amountOf({ id, guests }: Row<Party>, missing: number): number {
  const left = CUTS - guests.length
  if (left <= 1) return missing
  const share = new Dice(`cut ${id} ${guests.length}`).whole(60, 140) / 100
  return Math.min(missing, Math.max(1, Math.round((missing / left) * share)))
}

/** What somebody cuts off, in cents; nothing when there is nothing left to cut. */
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

/** Friends of the starter come one after the other, until there is nothing left to cut. */
export function inviteFriends(world: World, bargain: Row<Party>, activity: Activity) {
  if (activity.isLonely) return
  const friends = strangers(world, bargain.id, CUTS)
  for (const [index, friend] of friends.entries()) {
    const seconds = SOON + index * PAUSE
    const time = new Date(Date.now() + seconds * 1000)
    world.agenda.later(seconds, () => void cut(world, bargain.id, friend, time))
  }
}
