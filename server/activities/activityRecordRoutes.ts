import {
  ParticipationRole,
  type Participation,
  type ParticipationQuery,
  TeamState,
} from '../../src/types/activityRecords'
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
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { toYuan } from '../shop/prices'
import type { Row } from '../table'
import type { World } from '../world'
import { type Activity, currentRound } from './activities'
import { toActivityResponse } from './activityResponses'
import { cutPrice, scheduleSimulatedCuts } from './bargains'
import { hasExpired, findUserOrder, type ActivityRecord } from './activityRecords'
import { toBargainResponse, toTeamResponse } from './activityRecordResponses'
import { scheduleDeadline } from './teams'
import { checkTerms } from './terms'

const HOUR_MS = 3_600_000
const DEFAULT_DURATION_MS = 24 * HOUR_MS

/** Bargains or teams that a user has started in the activity's current round, newest first. */
function startedBy({ activityRecords }: World, activity: Row<Activity>, userId?: number): Row<ActivityRecord>[] {
  const { start } = currentRound(activity)
  return activityRecords
    .all()
    .filter((it) => it.userId === userId && it.activityId === activity.id && it.startsAt >= start)
    .reverse()
}

/**
 * Whether the app shows a bargain or team as its starter's current one: it is open, a team that has succeeded, or a
 * bargain through which the starter has ordered.
 */
function isCurrent(world: World, activityRecord: Row<ActivityRecord>): boolean {
  if (activityRecord.state === TeamState.failed) return false
  return (
    !hasExpired(activityRecord) ||
    activityRecord.state === TeamState.succeeded ||
    findUserOrder(world, activityRecord, activityRecord.userId) !== undefined
  )
}

/**
 * Starts a bargain or team. If the user already has a current bargain, or a current team in which they haven't ordered,
 * returns that one instead.
 */
function startActivityRecord(world: World, activity: Row<Activity>, userId: number): Row<ActivityRecord> {
  const isBargain = activity.type === ActivityType.bargain
  const existing = startedBy(world, activity, userId)
    .filter((it) => isCurrent(world, it))
    .find((it) => isBargain || !findUserOrder(world, it, userId))
  if (existing) return existing
  checkTerms(world, activity, userId, 1)
  // In whole seconds, like the times in responses.
  const startsAt = Math.floor(Date.now() / 1000) * 1000
  const endsAt = Math.min(
    startsAt + (activity.activityRecordDurationMs ?? DEFAULT_DURATION_MS),
    currentRound(activity).end,
  )
  const fields = {
    activityId: activity.id,
    userId,
    startsAt,
    endsAt,
    cuts: [],
    simulatedMembers: [],
    state: TeamState.forming,
  }
  const activityRecord = world.activityRecords.add(fields)
  if (isBargain) scheduleSimulatedCuts(world, activityRecord, activity)
  else scheduleDeadline(world, activityRecord)
  return activityRecord
}

/**
 * Cuts the price of the bargain with the id `superiorId`. Returns the amount in yuan; null if the bargain has expired
 * or is at its lowest price. Without `superiorId`, starts a bargain or team and returns its id.
 */
function cutPriceOrStart(request: ApiRequest): number | null {
  const { world } = request
  const user = request.requireUser()
  const bargainId = request.number('superiorId')
  if (bargainId) return toYuan(cutPrice(world, bargainId, user.id)) || null
  const activity = world.activities.get(request.number('acpId'))
  if (activity.type !== request.number('type')) throw new ApiError('活动不存在')
  return startActivityRecord(world, activity, user.id).id
}

/** Whether the user has cut the price of a bargain, or has a current bargain or team of their own in an activity. */
function participation(request: ApiRequest<ParticipationQuery>): Participation {
  const { world, user } = request
  if (request.number('initOrPart') === ParticipationRole.participant) {
    const bargain = world.activityRecords.find(request.number('superiorId'))
    return { state: bargain?.cuts.some(({ userId }) => userId === user?.id) ? 1 : 0 }
  }
  const activity = world.activities.find(request.number('acpId'))
  const ownActivityRecord = activity && startedBy(world, activity, user?.id).find((it) => isCurrent(world, it))
  return ownActivityRecord ? { state: 1, id: ownActivityRecord.id } : { state: 0 }
}

const requestedActivityRecord = (request: ApiRequest, field: 'id' | 'aprId') =>
  request.world.activityRecords.get(request.number(field))

/** Number of users who have started a bargain in an activity or cut the price of one, including the initial count. */
function countBargainParticipants({ world }: ApiRequest, activity: Row<Activity>): number {
  const bargains = world.activityRecords.all().filter(({ activityId }) => activityId === activity.id)
  const participantIds = bargains.flatMap(({ userId, cuts }) => [userId, ...cuts.map((cut) => cut.userId)])
  return activity.initialParticipantCount + new Set(participantIds).size
}

/** Activities in which the user has an open bargain, through which they haven't ordered yet. */
function activitiesWithOwnBargain({ world, user }: ApiRequest): Row<Activity>[] {
  const isOwnAndOpen = (it: Row<ActivityRecord>) =>
    it.userId === user?.id && !hasExpired(it) && !findUserOrder(world, it, it.userId)
  const ids = new Set(
    world.activityRecords
      .all()
      .filter(isOwnAndOpen)
      .map(({ activityId }) => activityId),
  )
  return [...ids].map((id) => world.activities.get(id)).filter(({ type }) => type === ActivityType.bargain)
}

export function activityRecordRoutes({ get, post }: Endpoints) {
  get(activity_participation, participation)
  post(activity_record_save, cutPriceOrStart)
  get(bargain_detail, (request) => toBargainResponse(request, requestedActivityRecord(request, 'id')))
  get(team_detail, (request) => toTeamResponse(request, requestedActivityRecord(request, 'id')))
  post(
    bargain_order,
    (request) => findUserOrder(request.world, requestedActivityRecord(request, 'aprId'), request.user?.id)?.id ?? null,
  )
  get(bargain_people, (request) =>
    countBargainParticipants(request, request.world.activities.get(request.number('acpId'))),
  )
  get(
    // In this request, `aprId` is the id of an activity, not of a team.
    team_people,
    (request) => toActivityResponse(request, request.world.activities.get(request.number('aprId'))).person ?? 0,
  )
  post(bargains_own, (request) => activitiesWithOwnBargain(request).map((it) => toActivityResponse(request, it)))
}
