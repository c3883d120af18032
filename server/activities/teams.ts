/**
 * Teams: orders are shipped once the team is complete and everyone has paid. If time runs out first, all payments are
 * refunded.
 */
import { TeamState } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { canRequestRefund } from '../orders/orderState'
import { cancelOrder, releaseOrder } from '../orders/orderSteps'
import { requestRefund, advanceRefund } from '../orders/refundSteps'
import type { Row } from '../table'
import type { World } from '../world'
import { simulatedUsers } from './simulatedUsers'
import { freePlaceCount, hasExpired, membersOf, ordersInActivityRecord, type ActivityRecord } from './activityRecords'

/** Delay until the first simulated member joins a team, and between two of them. */
const JOIN_INTERVAL_SECONDS = 4

/**
 * If a newly paid order belongs to a team, completes the team if possible and schedules simulated members for its free
 * places.
 */
export function handleTeamPayment(world: World, orderId: number) {
  const team = world.activityRecords.find(world.orders.get(orderId).activityRecordId)
  const activity = world.activities.find(team?.activityId)
  if (!team || activity?.type !== ActivityType.team) return
  completeIfFullAndPaid(world, team)
  if (activity.hasNoSimulatedUsers) return
  const places = freePlaceCount(world, team, activity)
  for (let position = 1; position <= places; position++) {
    const time = new Date(Date.now() + position * JOIN_INTERVAL_SECONDS * 1000)
    world.scheduler.later(position * JOIN_INTERVAL_SECONDS, () => addSimulatedMember(world, team.id, time))
  }
}

function addSimulatedMember(world: World, id: number, time: Date) {
  const team = world.activityRecords.get(id)
  if (team.state !== TeamState.forming || !freePlaceCount(world, team, world.activities.get(team.activityId))) return
  const members = new Set(membersOf(world, team).map(({ userId }) => userId))
  const userId = simulatedUsers(world, id, members.size + 1).find((it) => !members.has(it))
  if (userId)
    completeIfFullAndPaid(
      world,
      world.activityRecords.change(id, { simulatedMembers: [...team.simulatedMembers, { userId, time }] }),
    )
}

function completeIfFullAndPaid(world: World, team: Row<ActivityRecord>) {
  const isFull = !freePlaceCount(world, team, world.activities.get(team.activityId))
  const orders = ordersInActivityRecord(world, team)
  if (team.state !== TeamState.forming || !isFull || orders.some(({ state }) => state === OrderState.unpaid)) return
  world.activityRecords.change(team.id, { state: TeamState.succeeded })
  for (const { id } of orders) releaseOrder(world, id)
}

/**
 * Schedules the team's deadline. If the team is incomplete by then, it fails: paid orders are refunded, unpaid ones
 * cancelled.
 */
export function scheduleDeadline(world: World, { id, endsAt }: Row<ActivityRecord>) {
  world.scheduler.later((endsAt - Date.now()) / 1000, () => {
    const team = world.activityRecords.get(id)
    if (team.state !== TeamState.forming || !hasExpired(team)) return
    world.activityRecords.change(id, { state: TeamState.failed })
    for (const order of ordersInActivityRecord(world, team)) {
      if (order.state === OrderState.unpaid) cancelOrder(world, order.id)
      else if (canRequestRefund(order)) refundOrder(world, order.id)
    }
  })
}

function refundOrder(world: World, orderId: number) {
  const { id } = requestRefund(world, orderId, { type: RefundType.money, remarks: '拼团未成功，自动退款' })
  advanceRefund(world, id, RefundState.refunded)
}
