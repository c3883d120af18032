import type { BargainDetail, TeamDetail } from '../../src/types/activityRecordDetails'
import { type ActivityPurchaseRecord, type Participant, TeamState, ViewerRole } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import type { ApiRequest } from '../endpoints'
import { toYuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import type { Activity } from './activities'
import { toActivityResponse } from './activityResponses'
import {
  totalCut,
  hasExpired,
  membersOf,
  remainingCutAmount,
  findUserOrder,
  ordersInActivityRecord,
  type ActivityRecord,
} from './activityRecords'

const userFields = ({ world }: ApiRequest, userId: number) => {
  const account = world.accounts.byId(userId)
  return { userId, uavatar: account?.avatar, unickName: account?.nickName }
}

export function toActivityRecordResponse(
  request: ApiRequest,
  activityRecord: Row<ActivityRecord>,
): ActivityPurchaseRecord {
  const activity = request.world.activities.get(activityRecord.activityId)
  const { id, userId, activityId, endsAt, cuts, state } = activityRecord
  const isBargain = activity.type === ActivityType.bargain
  const endDate = timeText(new Date(endsAt))
  const toParticipant = (it: { userId: number; time: Date }): Participant => ({
    ...userFields(request, it.userId),
    careatDate: timeText(it.time),
  })
  return {
    id,
    groupMainP: {
      id,
      acpId: activityId,
      productId: activity.productId,
      ...userFields(request, userId),
      bargainingAmount: isBargain ? toYuan(remainingCutAmount(activityRecord, activity)) : undefined,
      state,
      endDate,
    },
    groupList: isBargain
      ? cuts.map((cut) => ({ ...toParticipant(cut), bargainingAmount: toYuan(cut.amount) }))
      : membersOf(request.world, activityRecord).map(toParticipant),
    endDate,
  }
}

/**
 * An activity's bargains or teams in which other users can take part: teams whose starter has ordered, and bargains
 * whose starter hasn't.
 */
export function findOpenActivityRecords({ world }: ApiRequest, { id, type }: Row<Activity>): Row<ActivityRecord>[] {
  const canTakePart = (activityRecord: Row<ActivityRecord>) =>
    type === ActivityType.bargain
      ? ordersInActivityRecord(world, activityRecord).length === 0
      : activityRecord.state === TeamState.forming &&
        membersOf(world, activityRecord)[0]?.userId === activityRecord.userId
  return world.activityRecords
    .all()
    .filter(
      (activityRecord) =>
        activityRecord.activityId === id && !hasExpired(activityRecord) && canTakePart(activityRecord),
    )
}

const viewerRole = ({ user }: ApiRequest, { userId }: ActivityRecord) =>
  user?.id === userId ? ViewerRole.starter : ViewerRole.other

const BARGAIN_RULES =
  '<p>1. 发起砍价后，把页面分享给好友，每位好友可以帮砍一次，发起人自己也可以砍一次。</p><p>2. 砍到底价后，发起人可以按底价购买一件，须在截止时间前下单。</p><p>3. 每件活动商品同时只能有一个自己的砍价；过期没有买到的，可以重新发起。</p>'
const TEAM_RULES =
  '<p>1. 支付成功后即开团或参团，在截止时间前人数已满且全部付款，即拼团成功，商家开始发货。</p><p>2. 到截止时间人数不足，拼团失败，已支付的款项自动原路退回。</p>'

export function toBargainResponse(request: ApiRequest, bargain: Row<ActivityRecord>): BargainDetail {
  const activity = request.world.activities.get(bargain.activityId)
  return {
    bargainingMoney: toYuan(totalCut(bargain)),
    surplusMoney: toYuan(remainingCutAmount(bargain, activity)),
    participateCount: bargain.cuts.length,
    whether: viewerRole(request, bargain),
    acProduc: toActivityResponse(request, activity),
    aprList: toActivityRecordResponse(request, bargain),
    activityMain: { rule: BARGAIN_RULES },
  }
}

export function toTeamResponse(request: ApiRequest, team: Row<ActivityRecord>): TeamDetail {
  const { world, user } = request
  const activity = world.activities.get(team.activityId)
  return {
    acProduc: toActivityResponse(request, activity),
    aprList: toActivityRecordResponse(request, team),
    activityMain: { numberPeople: activity.teamSize ?? 0, rule: TEAM_RULES },
    count: membersOf(world, team).length,
    whether: viewerRole(request, team),
    orderId: findUserOrder(world, team, user?.id)?.id,
  }
}
