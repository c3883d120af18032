import { TeamState } from '../../../src/types/activityRecords'
import { ActivityType } from '../../../src/types/cart'
import type { World } from '../../world'
import { currentRound } from '../activities'
import { cutPrice } from '../bargains'
import { simulatedUsers } from '../simulatedUsers'
import { scheduleDeadline } from '../teams'
import { addActivities, withoutParticipants, soldOut, schedules } from './activities'

const { team, bargain } = ActivityType
const { running, starting, ending, over, evening } = schedules
const [FIRST_TEAM, FIRST_BARGAIN] = [301, 501]

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS

/** Start price of a bargain; takes yuan, returns cents. */
const startingAt = (yuan: number) => ({ startPrice: yuan * 100 })

/** No simulated users join teams in the second activity, so that these teams fail after a minute. */
const teams = [
  { productId: 6, priceInYuan: 168, schedule: running, teamSize: 3 },
  {
    productId: 53,
    priceInYuan: 19.9,
    schedule: running,
    teamSize: 5,
    activityRecordDurationMs: MINUTE_MS,
    hasNoSimulatedUsers: true,
    ...withoutParticipants,
  },
  { productId: 2, priceInYuan: 288, schedule: running, teamSize: 2 },
  { productId: 51, priceInYuan: 89, schedule: starting, teamSize: 3, ...withoutParticipants, initialReminderCount: 21 },
  { productId: 3, priceInYuan: 178, schedule: ending, teamSize: 2 },
  { productId: 1, priceInYuan: 208, schedule: running, teamSize: 2, ...soldOut },
  { productId: 56, priceInYuan: 339, schedule: evening(1), teamSize: 2, ...withoutParticipants },
  { productId: 10, priceInYuan: 148, schedule: over, teamSize: 2 },
]

/** The prices of the first bargain cause rounding errors when calculated in yuan. */
const bargains = [
  { productId: 6, priceInYuan: 128.04, schedule: running, ...startingAt(218) },
  { productId: 2, priceInYuan: 218, schedule: running, ...startingAt(398) },
  {
    productId: 53,
    priceInYuan: 9.9,
    schedule: running,
    ...startingAt(39.9),
    activityRecordDurationMs: MINUTE_MS,
    hasNoSimulatedUsers: true,
  },
  {
    productId: 51,
    priceInYuan: 59,
    schedule: starting,
    ...startingAt(128),
    ...withoutParticipants,
    initialReminderCount: 8,
  },
  { productId: 3, priceInYuan: 128, schedule: ending, ...startingAt(238) },
  { productId: 1, priceInYuan: 158, schedule: running, ...startingAt(268), ...soldOut },
  { productId: 56, priceInYuan: 299, schedule: evening(1), ...startingAt(459), ...withoutParticipants },
  { productId: 10, priceInYuan: 98, schedule: over, ...startingAt(188) },
]

/**
 * Adds team and bargain activities, and the teams and bargains that other users have started in some of them: teams
 * with free places, and bargains from the full to the lowest price.
 */
export function addSampleActivityRecords(world: World) {
  addActivities(world, team, FIRST_TEAM, teams)
  addActivities(world, bargain, FIRST_BARGAIN, bargains)
  const now = Math.floor(Date.now() / 1000) * 1000
  const startActivityRecord = (activityId: number, userId: number, hours: number) =>
    world.activityRecords.add({
      activityId,
      userId,
      startsAt: now - HOUR_MS,
      endsAt: Math.min(now + hours * HOUR_MS, currentRound(world.activities.get(activityId)).end),
      cuts: [],
      simulatedMembers: [],
      state: TeamState.forming,
    })

  for (const [index, joined] of [2, 1, 2, 1].entries()) {
    const people = simulatedUsers(world, index * 5, joined)
    const { id } = startActivityRecord(FIRST_TEAM, people[0]!, 3 + index * 8)
    const simulatedMembers = people.map((userId, at) => ({
      userId,
      time: new Date(now - HOUR_MS + at * 7 * MINUTE_MS),
    }))
    scheduleDeadline(world, world.activityRecords.change(id, { simulatedMembers }))
  }
  for (const [index, cuts] of [4, 1, 6, 0].entries()) {
    const [starter, ...friends] = simulatedUsers(world, index * 3 + 1, Math.max(1, cuts))
    const { id } = startActivityRecord(FIRST_BARGAIN + 1, starter!, 5 + index * 9)
    const people = cuts ? [starter!, ...friends] : []
    for (const [at, person] of people.entries())
      cutPrice(world, id, person, new Date(now - HOUR_MS + at * 9 * MINUTE_MS))
  }
}
