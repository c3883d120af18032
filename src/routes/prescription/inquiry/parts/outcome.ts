import { isConfirmed } from '@/orders/orderPhases'
import { type Order, OrderState } from '@/types/order'

const S = OrderState
const UNDER_WAY: number[] = [S.toPrescribe, S.inConsultation]
const FAILED: number[] = [S.prescriptionFailed, S.prescriptionRejected]
const IN_REVIEW: number[] = [S.prescriptionInReview, S.prescriptionInSecondReview]

/** Whether the doctor is still working on the order. Also true while the order isn't loaded. */
export const isUnderWay = (order?: Pick<Order, 'state'>) => !order || UNDER_WAY.includes(order.state)

/** Returns the result of a consultation as text, based on the order's state. */
export function outcomeOf(order?: Pick<Order, 'state' | 'orderDrugUser'>): string {
  const state = Number(order?.state)
  const reasons = order?.orderDrugUser?.reasons
  if (FAILED.includes(state)) return `${reasons ? `因${reasons}，` : ''}开方失败，请重新开方`
  if (IN_REVIEW.includes(state) || isConfirmed(state)) return '您的订单开方成功！'
  if (isUnderWay(order)) return '医生在线问诊结束，处方稍后就会开出来，请关注您的订单！'
  return '医生在线问诊结束，请关注您的订单！'
}
