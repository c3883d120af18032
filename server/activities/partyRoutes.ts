import { Asking, type Participation, type ParticipationQuery, TeamState } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import {
  activity_participation,
  activity_record_save,
  bargain_detail,
  bargain_order,
  bargain_people,
  bargains_own,
  team_detail,
  team_people,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { yuan } from '../shop/prices'
import type { Row } from '../table'
import type { World } from '../world'
import { type Activity, spanOf } from './activities'
import { activityRow } from './activityRows'
import { cut, inviteFriends } from './bargains'
import { isOver, orderOf, type Party } from './parties'
import { bargainRow, teamRow } from './partyRows'
import { endInTime } from './teams'
import { checkTerms } from './terms'

const HOUR = 3_600_000
const LASTS = 24 * HOUR

/** Bargains or teams that a user has started in the activity's current round, newest first. */
function startedBy({ parties }: World, activity: Row<Activity>, user?: number): Row<Party>[] {
  const { start } = spanOf(activity)
  return parties
    .all()
    .filter((it) => it.userId === user && it.activityId === activity.id && it.startsAt >= start)
    .reverse()
}

/**
 * Whether a bargain or team is open, has succeeded or contains its starter's order. Others are ignored, so that the
 * user can start again.
 */
function isAlive(world: World, party: Row<Party>): boolean {
  if (party.state === TeamState.failed) return false
  return !isOver(party) || party.state === TeamState.succeeded || orderOf(world, party, party.userId) !== undefined
}

function begin(world: World, activity: Row<Activity>, userId: number): Row<Party> {
  const isBargain = activity.type === ActivityType.bargain
  const own = startedBy(world, activity, userId)
    .filter((it) => isAlive(world, it))
    .find((it) => isBargain || !orderOf(world, it, userId))
  if (own) return own
  checkTerms(world, activity, userId, 1)
  const startsAt = Math.floor(Date.now() / 1000) * 1000
  const endsAt = Math.min(startsAt + (activity.partyLasts ?? LASTS), spanOf(activity).end)
  const fields = { activityId: activity.id, userId, startsAt, endsAt, guests: [], state: TeamState.forming }
  const party = world.parties.add(fields)
  if (isBargain) inviteFriends(world, party, activity)
  else endInTime(world, party)
  return party
}

function save(asked: Asked): number | null {
  const { world } = asked
  const user = asked.signedIn()
  const bargain = asked.number('superiorId')
  if (bargain) return yuan(cut(world, bargain, user.id)) || null
  const activity = world.activities.get(asked.number('acpId'))
  if (activity.type !== asked.number('type')) throw new Refusal('活动不存在')
  return begin(world, activity, user.id).id
}

/** Whether the user has cut the price of a bargain, or has started a bargain or team in an activity. */
function participation(asked: Asked<ParticipationQuery>): Participation {
  const { world, user } = asked
  if (asked.number('initOrPart') === Asking.asParticipant) {
    const bargain = world.parties.find(asked.number('superiorId'))
    return { state: bargain?.guests.some(({ userId }) => userId === user?.id) ? 1 : 0 }
  }
  const activity = world.activities.find(asked.number('acpId'))
  const own = activity && startedBy(world, activity, user?.id).find((it) => isAlive(world, it))
  return own ? { state: 1, id: own.id } : { state: 0 }
}

const partyOf = (asked: Asked, field: 'id' | 'aprId') => asked.world.parties.get(asked.number(field))

/** Number of users who have taken part in the bargains of an activity. */
function bargainPeople({ world }: Asked, activity: Row<Activity>): number {
  const own = world.parties.all().filter(({ activityId }) => activityId === activity.id)
  return activity.people + new Set(own.flatMap(({ userId, guests }) => [userId, ...guests.map((it) => it.userId)])).size
}

/** Activities in which the user has a bargain that is still open and hasn't been ordered. */
function ownBargains({ world, user }: Asked): Row<Activity>[] {
  const isOpen = (it: Row<Party>) => it.userId === user?.id && !isOver(it) && !orderOf(world, it, it.userId)
  const ids = new Set(
    world.parties
      .all()
      .filter(isOpen)
      .map(({ activityId }) => activityId),
  )
  return [...ids].map((id) => world.activities.get(id)).filter(({ type }) => type === ActivityType.bargain)
}

export function partyRoutes({ get, post }: Endpoints) {
  get(activity_participation, participation)
  post(activity_record_save, save)
  get(bargain_detail, (asked) => bargainRow(asked, partyOf(asked, 'id')))
  get(team_detail, (asked) => teamRow(asked, partyOf(asked, 'id')))
  post(bargain_order, (asked) => orderOf(asked.world, partyOf(asked, 'aprId'), asked.user?.id)?.id ?? null)
  get(bargain_people, (asked) => bargainPeople(asked, asked.world.activities.get(asked.number('acpId'))))
  get(team_people, (asked) => activityRow(asked, asked.world.activities.get(asked.number('aprId'))).person ?? 0)
  post(bargains_own, (asked) => ownBargains(asked).map((it) => activityRow(asked, it)))
}
