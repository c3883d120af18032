/**
 * Teams: orders are shipped once the team is complete and everyone has paid. If time runs out first, all payments are
 * refunded.
 */
import { TeamState } from '../../src/types/activityRecords'
import { ActivityType } from '../../src/types/cart'
import { OrderState } from '../../src/types/order'
import { RefundState, RefundType } from '../../src/types/refund'
import { canBeGivenBack } from '../orders/orderState'
import { cancelOrder, startParcels } from '../orders/orderSteps'
import { askRefund, moveRefund } from '../orders/refundSteps'
import type { Row } from '../table'
import type { World } from '../world'
import { strangers } from './guests'
import { freePlaces, isOver, membersOf, ordersIn, type Party } from './parties'

/** Seconds until the first simulated member joins, and between two members. */
const PAUSE = 4

/** Updates the team of a newly paid order and schedules simulated members for the free places. */
export function teamPaid(world: World, orderId: number) {
  const team = world.parties.find(world.orders.get(orderId).partyId)
  const activity = world.activities.find(team?.activityId)
  if (!team || activity?.type !== ActivityType.team) return
  settle(world, team)
  if (activity.isLonely) return
  const places = freePlaces(world, team, activity)
  for (let next = 1; next <= places; next++) {
    const time = new Date(Date.now() + next * PAUSE * 1000)
    world.agenda.later(next * PAUSE, () => join(world, team.id, time))
  }
}

function join(world: World, id: number, time: Date) {
  const team = world.parties.get(id)
  if (team.state !== TeamState.forming || !freePlaces(world, team, world.activities.get(team.activityId))) return
  const members = new Set(membersOf(world, team).map(({ userId }) => userId))
  const userId = strangers(world, id, members.size + 1).find((it) => !members.has(it))
  if (userId) settle(world, world.parties.change(id, { guests: [...team.guests, { userId, time }] }))
}

function settle(world: World, team: Row<Party>) {
  const isFull = !freePlaces(world, team, world.activities.get(team.activityId))
  const orders = ordersIn(world, team)
  if (team.state !== TeamState.forming || !isFull || orders.some(({ state }) => state === OrderState.unpaid)) return
  world.parties.change(team.id, { state: TeamState.succeeded })
  for (const { id } of orders) startParcels(world, id)
}

/**
 * Schedules the team's deadline. If the team is incomplete by then, it fails: paid orders are refunded, unpaid ones
 * cancelled.
 */
export function endInTime(world: World, { id, endsAt }: Row<Party>) {
  world.agenda.later((endsAt - Date.now()) / 1000, () => {
    const team = world.parties.get(id)
    if (team.state !== TeamState.forming || !isOver(team)) return
    world.parties.change(id, { state: TeamState.failed })
    for (const order of ordersIn(world, team)) {
      if (order.state === OrderState.unpaid) cancelOrder(world, order.id)
      else if (canBeGivenBack(order)) payBack(world, order.id)
    }
  })
}

function payBack(world: World, orderId: number) {
  const { id } = askRefund(world, orderId, { type: RefundType.money, remarks: '拼团未成功，自动退款' })
  moveRefund(world, id, RefundState.refunded)
}
