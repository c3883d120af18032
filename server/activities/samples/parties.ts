import { TeamState } from '../../../src/types/activityRecords'
import { ActivityType } from '../../../src/types/cart'
import type { World } from '../../world'
import { currentRound } from '../activities'
import { cutPrice } from '../bargains'
import { simulatedUsers } from '../simulatedUsers'
import { scheduleDeadline } from '../teams'
import { addActivities, notStarted, soldOut, times } from './activities'

const { team, bargain } = ActivityType
const { running, starting, ending, over, evening } = times
const [FIRST_TEAM, FIRST_BARGAIN] = [301, 501]

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** Start price of a bargain; takes yuan, returns cents. */
const from = (yuan: number) => ({ startPrice: yuan * 100 })

/** Nobody joins the teams of the second one, so they fail after a minute. */
const teams = [
  { goods: 6, yuan: 168, times: running, teamSize: 3 },
  { goods: 53, yuan: 19.9, times: running, teamSize: 5, partyDurationMs: MINUTE, isSolo: true, ...notStarted },
  { goods: 2, yuan: 288, times: running, teamSize: 2 },
  { goods: 51, yuan: 89, times: starting, teamSize: 3, ...notStarted, initialReminderCount: 21 },
  { goods: 3, yuan: 178, times: ending, teamSize: 2 },
  { goods: 1, yuan: 208, times: running, teamSize: 2, ...soldOut },
  { goods: 56, yuan: 339, times: evening(1), teamSize: 2, ...notStarted },
  { goods: 10, yuan: 148, times: over, teamSize: 2 },
]

/** The prices of the first one cause rounding errors when calculated in yuan. */
const bargains = [
  { goods: 6, yuan: 128.04, times: running, ...from(218) },
  { goods: 2, yuan: 218, times: running, ...from(398) },
  { goods: 53, yuan: 9.9, times: running, ...from(39.9), partyDurationMs: MINUTE, isSolo: true },
  { goods: 51, yuan: 59, times: starting, ...from(128), ...notStarted, initialReminderCount: 8 },
  { goods: 3, yuan: 128, times: ending, ...from(238) },
  { goods: 1, yuan: 158, times: running, ...from(268), ...soldOut },
  { goods: 56, yuan: 299, times: evening(1), ...from(459), ...notStarted },
  { goods: 10, yuan: 98, times: over, ...from(188) },
]

/** Adds what other users have started: teams with free places, and bargains from no cut to the lowest price. */
export function addSampleParties(world: World) {
  addActivities(world, team, FIRST_TEAM, teams)
  addActivities(world, bargain, FIRST_BARGAIN, bargains)
  const now = Math.floor(Date.now() / 1000) * 1000
  const begin = (activityId: number, userId: number, hours: number) =>
    world.parties.add({
      activityId,
      userId,
      startsAt: now - HOUR,
      endsAt: Math.min(now + hours * HOUR, currentRound(world.activities.get(activityId)).end),
      guests: [],
      state: TeamState.forming,
    })

  for (const [index, joined] of [2, 1, 2, 1].entries()) {
    const people = simulatedUsers(world, index * 5, joined)
    const { id } = begin(FIRST_TEAM, people[0]!, 3 + index * 8)
    const guests = people.map((userId, at) => ({ userId, time: new Date(now - HOUR + at * 7 * MINUTE) }))
    scheduleDeadline(world, world.parties.change(id, { guests }))
  }
  for (const [index, cuts] of [4, 1, 6, 0].entries()) {
    const [starter, ...friends] = simulatedUsers(world, index * 3 + 1, Math.max(1, cuts))
    const { id } = begin(FIRST_BARGAIN + 1, starter!, 5 + index * 9)
    const people = cuts ? [starter!, ...friends] : []
    for (const [at, person] of people.entries()) cutPrice(world, id, person, new Date(now - HOUR + at * 9 * MINUTE))
  }
}
