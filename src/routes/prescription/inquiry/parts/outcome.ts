import { isConfirmedBySeller } from '@/orders/orderPhases'
import { type Order, OrderState } from '@/types/order'

const S = OrderState
const STATES_UNDER_WAY: number[] = [S.toPrescribe, S.inConsultation]
const FAILED_STATES: number[] = [S.prescriptionFailed, S.prescriptionRejected]
const IN_REVIEW_STATES: number[] = [S.prescriptionInReview, S.prescriptionInSecondReview]

/** Whether the doctor is still working on the order. Also true while the order isn't loaded. */
export const isConsultationUnderWay = (order?: Pick<Order, 'state'>) => !order || STATES_UNDER_WAY.includes(order.state)

export function consultationResultText(order?: Pick<Order, 'state' | 'orderDrugUser'>): string {
  const state = Number(order?.state)
  const reasons = order?.orderDrugUser?.reasons
  if (FAILED_STATES.includes(state)) return `${reasons ? `因${reasons}，` : ''}开方失败，请重新开方`
  if (IN_REVIEW_STATES.includes(state) || isConfirmedBySeller(state)) return '您的订单开方成功！'
  if (isConsultationUnderWay(order)) return '医生在线问诊结束，处方稍后就会开出来，请关注您的订单！'
  return '医生在线问诊结束，请关注您的订单！'
}
