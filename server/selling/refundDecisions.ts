/** Decisions of sellers and stores on after-sales requests. */
import { RefundState } from '../../src/types/refund'
import { ApiError } from '../apiError'
import { refundState } from '../orders/refunds'
import { stateAfterApproval, advanceRefund } from '../orders/refundSteps'
import type { World } from '../world'

const { requested, refused, goodsOnTheirWay, goodsReceived, toPay, paying, failed } = RefundState

export interface Decision {
  isPassed: boolean
  refusalReason?: string
}

/**
 * Returns an after-sales request if it is in one of these states. Otherwise it has been decided or cancelled since the
 * user's page was loaded, so the function throws.
 */
function getRefundIn(world: World, id: number, ...states: number[]) {
  const { refund } = world.orders.getRefund(id)
  if (!states.includes(refundState(refund))) throw new ApiError('该售后申请已处理，请刷新后查看')
  return refund
}

/** Approves or refuses an after-sales request, or the refund after the goods have been returned. */
export function reviewAfterSalesRequest(world: World, id: number, { isPassed, refusalReason }: Decision) {
  const refund = getRefundIn(world, id, requested, goodsReceived)
  if (refund.isHandledByPlatform) throw new ApiError('该订单由平台直接退款')
  const approvedState = refundState(refund) === requested ? stateAfterApproval(refund) : toPay
  advanceRefund(world, id, isPassed ? approvedState : refused, { refusalReason })
}

/** Confirms that the returned goods have arrived, or refuses them. */
export function reviewReturnedGoods(world: World, id: number, { isPassed, refusalReason }: Decision) {
  getRefundIn(world, id, goodsOnTheirWay)
  advanceRefund(world, id, isPassed ? goodsReceived : refused, { refusalReason })
}

/** Approves or refuses the payment. The payment provider makes approved payments. */
export function reviewPayment(world: World, id: number, { isPassed, refusalReason }: Decision) {
  const refund = getRefundIn(world, id, toPay)
  if (refund.isHandledByPlatform) throw new ApiError('该订单由平台直接退款')
  advanceRefund(world, id, isPassed ? paying : failed, { refusalReason })
}
