import { hasShipped, hasProgressSteps, isInFulfilment, isPaid } from '@/orders/orderPhases'
import type { ProgressStep } from '@/orders/progressSteps'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode, OtcFlag } from '@/types/shop'

type ProgressOrder = Pick<Order, 'state' | 'stateName' | 'mode' | 'isOtc' | 'isAppraisal'>

const { toShip, toPickUp, received, completed, toPrescribe, prescriptionFailed, prescriptionRejected } = OrderState
/** States for which `stateName` is more specific than 待发货. */
const PREPARATION_STATES: number[] = [
  OrderState.toConfirm,
  toShip,
  OrderState.inConsultation,
  OrderState.prescriptionInReview,
  OrderState.prescriptionInSecondReview,
]

/** Label of the step between payment and shipping. */
function preparationLabel({ state, stateName, mode, isAppraisal }: ProgressOrder): string {
  if (mode === DeliveryMode.pickup) return '待自提'
  if (!PREPARATION_STATES.includes(state)) return '待发货'
  const isAppraised = state === toShip && isAppraisal > 0
  const labels = isAppraised ? ['鉴定中', stateName] : [stateName]
  // The server may also return 鉴定中 as the `stateName`.
  return [...new Set(labels)].join('/')
}

/** Cancelled and closed orders have no steps, nor do orders with an after-sales request for the whole order. */
export function progressStepsOf(order: ProgressOrder): ProgressStep[] {
  const { state, mode, isOtc } = order
  if (!hasProgressSteps(state)) return []

  const isPickup = mode === DeliveryMode.pickup
  const needsPrescription = isOtc === OtcFlag.prescription
  const hasPaid = isPaid(state)
  const hasPrescriptionFailed = state === prescriptionFailed
  const stepIf = (isIncluded: boolean, label: string, isReached: boolean) => (isIncluded ? [{ label, isReached }] : [])
  return [
    { label: '待付款', isReached: true },
    ...stepIf(needsPrescription, '开处方', hasPaid),
    ...stepIf(hasPrescriptionFailed, '开方失败', true),
    ...stepIf(
      needsPrescription,
      hasPrescriptionFailed ? '重新开方' : '处方审核',
      hasPaid && state !== toPrescribe && !hasPrescriptionFailed,
    ),
    ...stepIf(state === prescriptionRejected, '审方失败', true),
    ...stepIf(hasPaid, preparationLabel(order), isInFulfilment(state)),
    ...stepIf(!isPickup, '待收货', hasShipped(state) || state === toPickUp),
    { label: isPickup ? '已自提' : '已完成', isReached: state === completed || (isPickup && state === received) },
  ]
}
