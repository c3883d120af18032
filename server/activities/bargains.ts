/** Bargains: a user and their friends lower the price of a product, each of them once. */
import { ActivityType } from '../../src/types/cart'
import { Dice } from '../dice'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import type { World } from '../world'
import type { Activity } from './activities'
import { simulatedUsers } from './simulatedUsers'
import { hasExpired, remainingCutAmount, type ActivityRecord } from './activityRecords'

/** Number of cuts from the start price to the lowest price. The last cut takes off exactly what is left. */
const CUT_COUNT = 6
const FIRST_CUT_SECONDS = 8
const CUT_INTERVAL_SECONDS = 3

/** Takes and returns amounts in cents. */
function nextCutAmount({ id, cuts }: Row<ActivityRecord>, remainingAmount: number): number {
  const remainingCutCount = CUT_COUNT - cuts.length
  if (remainingCutCount <= 1) return remainingAmount
  const randomFactor = new Dice(`cut ${id} ${cuts.length}`).integer(60, 140) / 100
  const amount = Math.round((remainingAmount / remainingCutCount) * randomFactor)
  return Math.min(remainingAmount, Math.max(1, amount))
}

/**
 * Cuts the price of a bargain on behalf of a user. Returns the amount in cents; 0 if the bargain has expired or is
 * already at its lowest price.
 */
export function cutPrice(
  { activityRecords, activities }: World,
  id: number,
  userId: number,
  time = new Date(),
): number {
  const bargain = activityRecords.get(id)
  const activity = activities.get(bargain.activityId)
  const remaining = remainingCutAmount(bargain, activity)
  if (activity.type !== ActivityType.bargain || !remaining || hasExpired(bargain, Number(time))) return 0
  if (bargain.cuts.some((it) => it.userId === userId)) throw new ApiError('您已经砍过价了')
  const amount = nextCutAmount(bargain, remaining)
  activityRecords.change(id, { cuts: [...bargain.cuts, { userId, time, amount }] })
  return amount
}

/** Schedules simulated friends who cut the price one by one until it is at its lowest. */
export function scheduleSimulatedCuts(world: World, bargain: Row<ActivityRecord>, activity: Activity) {
  if (activity.hasNoSimulatedUsers) return
  const friends = simulatedUsers(world, bargain.id, CUT_COUNT)
  for (const [index, friend] of friends.entries()) {
    const seconds = FIRST_CUT_SECONDS + index * CUT_INTERVAL_SECONDS
    const time = new Date(Date.now() + seconds * 1000)
    world.scheduler.later(seconds, () => void cutPrice(world, bargain.id, friend, time))
  }
}
