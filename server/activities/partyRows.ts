import type { BargainDetail, TeamDetail } from '../../src/types/activityRecordDetails'
import { type ActivityPurchaseRecord, type Participant, TeamState, Viewer } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import type { Asked } from '../answer'
import { yuan } from '../shop/prices'
import type { Row } from '../table'
import { timeText } from '../time'
import type { Activity } from './activities'
import { activityRow } from './activityRows'
import { cutOf, isOver, membersOf, missingOf, orderOf, ordersIn, type Party } from './parties'

const person = ({ world }: Asked, userId: number) => {
  const account = world.accounts.byId(userId)
  return { userId, uavatar: account?.avatar, unickName: account?.nickName }
}

export function partyRow(asked: Asked, party: Row<Party>): ActivityPurchaseRecord {
  const activity = asked.world.activities.get(party.activityId)
  const { id, userId, activityId, endsAt, guests, state } = party
  const isBargain = activity.type === ActivityType.bargain
  const endDate = timeText(new Date(endsAt))
  const people = isBargain ? guests : membersOf(asked.world, party)
  return {
    id,
    groupMainP: {
      id,
      acpId: activityId,
      productId: activity.productId,
      ...person(asked, userId),
      bargainingAmount: isBargain ? yuan(missingOf(party, activity)) : undefined,
      state,
      endDate,
    },
    groupList: people.map((it): Participant => ({
      ...person(asked, it.userId),
      careatDate: timeText(it.time),
      bargainingAmount: it.cut === undefined ? undefined : yuan(it.cut),
    })),
    endDate,
  }
}

/** Bargains and teams that other users can join. A team is listed once its starter has ordered. */
export function openParties({ world }: Asked, { id, type }: Row<Activity>): Row<Party>[] {
  const isOpen = (party: Row<Party>) =>
    type === ActivityType.bargain
      ? ordersIn(world, party).length === 0
      : party.state === TeamState.forming && membersOf(world, party)[0]?.userId === party.userId
  return world.parties.all().filter((party) => party.activityId === id && !isOver(party) && isOpen(party))
}

const viewer = ({ user }: Asked, { userId }: Party) => (user?.id === userId ? Viewer.starter : Viewer.other)

const BARGAIN_RULES =
  '<p>1. 发起砍价后，把页面分享给好友，每位好友可以帮砍一次，发起人自己也可以砍一次。</p><p>2. 砍到底价后，发起人可以按底价购买一件，须在截止时间前下单。</p><p>3. 每件活动商品同时只能有一个自己的砍价；过期没有买到的，可以重新发起。</p>'
const TEAM_RULES =
  '<p>1. 支付成功后即开团或参团，在截止时间前人数已满且全部付款，即拼团成功，商家开始发货。</p><p>2. 到截止时间人数不足，拼团失败，已支付的款项自动原路退回。</p>'

export function bargainRow(asked: Asked, bargain: Row<Party>): BargainDetail {
  const activity = asked.world.activities.get(bargain.activityId)
  return {
    bargainingMoney: yuan(cutOf(bargain)),
    surplusMoney: yuan(missingOf(bargain, activity)),
    participateCount: bargain.guests.length,
    whether: viewer(asked, bargain),
    acProduc: activityRow(asked, activity),
    aprList: partyRow(asked, bargain),
    activityMain: { rule: BARGAIN_RULES },
  }
}

export function teamRow(asked: Asked, team: Row<Party>): TeamDetail {
  const { world, user } = asked
  const activity = world.activities.get(team.activityId)
  return {
    acProduc: activityRow(asked, activity),
    aprList: partyRow(asked, team),
    activityMain: { numberPeople: activity.teamSize ?? 0, rule: TEAM_RULES },
    count: membersOf(world, team).length,
    whether: viewer(asked, team),
    orderId: orderOf(world, team, user?.id)?.id,
  }
}
