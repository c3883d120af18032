/** Decisions of sellers and stores on after-sales requests. Each is only possible in certain states. */
import { RefundState } from '../../src/types/refund'
import { Refusal } from '../refusal'
import { refundState } from '../orders/refunds'
import { agreed, moveRefund } from '../orders/refundSteps'
import type { World } from '../world'

const { asked, refused, goodsOnTheirWay, goodsReceived, toPay, paying, failed } = RefundState

export interface Decision {
  isPassed: boolean
  whyNot?: string
}

/**
 * Returns a request that is in one of these states. Otherwise the user's page is stale: the request has been decided or
 * cancelled.
 */
function open(world: World, id: number, ...states: number[]) {
  const { refund } = world.orders.refund(id)
  if (!states.includes(refundState(refund))) throw new Refusal('该售后申请已处理，请刷新后查看')
  return refund
}

/** Decides on the request itself, and later on the refund for goods that have been returned. */
export function reviewRequest(world: World, id: number, { isPassed, whyNot }: Decision) {
  const refund = open(world, id, asked, goodsReceived)
  if (refund.isPlatforms) throw new Refusal('该订单由平台直接退款')
  const next = refundState(refund) === asked ? agreed(refund) : toPay
  moveRefund(world, id, isPassed ? next : refused, { whyNot })
}
export function reviewGoods(world: World, id: number, { isPassed, whyNot }: Decision) {
  open(world, id, goodsOnTheirWay)
  moveRefund(world, id, isPassed ? goodsReceived : refused, { whyNot })
}
/** Decides on the payment, which the payment provider then carries out. */
export function reviewPayment(world: World, id: number, { isPassed, whyNot }: Decision) {
  const refund = open(world, id, toPay)
  if (refund.isPlatforms) throw new Refusal('该订单由平台直接退款')
  moveRefund(world, id, isPassed ? paying : failed, { whyNot })
}
