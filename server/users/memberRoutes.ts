import { member_levels, member_plans, member_status, membership_buy } from '../../src/types/endpoints'
import { MEMBER_PAYMENT_STATUS } from '../../src/types/payment'
import type { MemberStatus } from '../../src/types/userCentre'
import type { MembershipPurchase } from '../../src/types/wallet'
import { toCents } from '../../src/utils/money'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { World } from '../world'
import { memberLevels, memberPlans } from './memberLevels'

/** Level of the user's latest membership, even if it has expired. */
export const levelOf = ({ members }: World, userId: number) =>
  memberLevels.find(({ id }) => id === members.of(userId)?.level)

function memberStatus(request: ApiRequest): MemberStatus {
  const { world } = request
  const { id, avatar, nickName } = request.requireUser()
  const level = levelOf(world, id)
  return {
    avatar,
    nickName,
    level: level?.id ?? 0,
    levelGrade: level?.level ?? 0,
    levelName: level?.title,
    expireTime: world.members.of(id)?.expireTime,
  }
}

/** Creates a payment for a membership. The level is granted once it is paid. */
function buyMembership(request: ApiRequest<MembershipPurchase>) {
  const { members, payments } = request.world
  const { id: payerId } = request.requireUser()
  const planId = request.number('strategyId')
  const level = memberLevels.find((it) => memberPlans[it.level]?.some(({ id }) => id === planId))
  const plan = level && memberPlans[level.level]?.find(({ id }) => id === planId)
  if (!plan) throw new ApiError('该会员类型不存在')
  const currentLevel = memberLevels.find(({ id }) => id === members.findActive(payerId)?.level)
  if (currentLevel && currentLevel.level > level.level) throw new ApiError('您不能购买低于现在等级会员')
  const onPaid = () => members.extend(payerId, Number(level.id), plan.day)
  const id = payments.addDebt({ payerId, title: `${level.title} ${plan.day}天`, amount: toCents(plan.price), onPaid })
  return { id, status: MEMBER_PAYMENT_STATUS }
}

export function memberRoutes({ get, post }: Endpoints) {
  get(member_levels, () => memberLevels)
  get(member_status, memberStatus)
  get(member_plans, (request) => memberPlans[request.number('level')] ?? [])
  post(membership_buy, buyMembership)
}
