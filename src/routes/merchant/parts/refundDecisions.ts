import { RefundMethod, RefundState, RefundType } from '@/types/refund'
import type { StoreRefundDetail } from '@/types/sales'

/** A refund of a price difference is also shown as "退货并退款". */
export const refundTypeName = ({ refundType }: Pick<StoreRefundDetail, 'refundType'>) =>
  refundType === RefundType.money ? '只退款' : '退货并退款'

export function returnMethodName({ refundMethod }: Pick<StoreRefundDetail, 'refundMethod'>) {
  const names: Record<number, string> = { [RefundMethod.byCourier]: '邮寄', [RefundMethod.toStore]: '送回门店' }
  return names[Number(refundMethod)] ?? '货物拒收'
}

/**
 * Whether the operator has already refunded the buyer because the goods failed the appraisal: `appraisalResult` is 0,
 * or both fields are 2. The seller or store then only decides on the returned goods.
 */
export const isRefundedByOperator = ({ appraisalResult, refuseState }: StoreRefundDetail) =>
  (appraisalResult != null && Number(appraisalResult) === 0) || (Number(appraisalResult) === 2 && refuseState === 2)

/** What the seller or store decides on: the after-sales request, the returned goods, or the payment of the refund. */
export type DecisionStep = 'request' | 'goods' | 'payment'

const { requested, goodsReceived, goodsOnTheirWay, toPay } = RefundState
const decisionSteps: Record<number, DecisionStep> = {
  [requested]: 'request',
  // After the goods are back, the refund is approved through the same endpoint as the after-sales request.
  [goodsReceived]: 'request',
  [goodsOnTheirWay]: 'goods',
  [toPay]: 'payment',
}
export function nextDecisionStep(refund: StoreRefundDetail): DecisionStep | undefined {
  const step = decisionSteps[refund.refundState]
  return isRefundedByOperator(refund) && step !== 'goods' ? undefined : step
}

export function confirmationText(step: DecisionStep, isApproved: boolean): string {
  if (step === 'payment') return isApproved ? '是否确认退款？' : '您确定拒绝退款？'
  if (isApproved) return '请确认是否发货，发货后的售后就让客户先退货！'
  return step === 'request' ? '您确认要拒绝客户的售后审核吗？' : '您确认客户退回的商品不能入库，您要结束本次售后服务？'
}
