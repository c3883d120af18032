import { hasShipped, hasProgressSteps, isInFulfilment, isPaid } from '@/orders/orderPhases'
import type { ProgressStep } from '@/orders/progressSteps'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode, OtcFlag } from '@/types/shop'

type ProgressOrder = Pick<Order, 'state' | 'stateName' | 'mode' | 'isOtc' | 'isAppraisal'>

const { toConfirm, toShip, toPickUp, received, completed, toPrescribe, prescriptionFailed, prescriptionRejected } =
  OrderState

/** Label of the step between payment and shipping. While the order is at this step, `stateName` is more specific. */
function preparationLabel({ state, stateName, mode, isAppraisal }: ProgressOrder): string {
  if (mode === DeliveryMode.pickup) return '待自提'
  if (state !== toConfirm && state !== toShip) return '待发货'
  const isAppraised = state === toShip && isAppraisal > 0
  const labels = isAppraised ? ['鉴定中', stateName] : [stateName]
  // The server may also return 鉴定中 as the `stateName`.
  return [...new Set(labels)].join('/')
}

/**
 * Returns the progress steps. Cancelled and closed orders have none, nor do orders with an after-sales request for the
 * whole order.
 */
export function progressStepsOf(order: ProgressOrder): ProgressStep[] {
  const { state, mode, isOtc } = order
  if (!hasProgressSteps(state)) return []

  const isPickup = mode === DeliveryMode.pickup
  const needsPrescription = isOtc === OtcFlag.prescription
  const hasPaid = isPaid(state)
  const hasPrescriptionFailed = state === prescriptionFailed
  /** Returns the step in an array, or an empty array if the order doesn't include it. */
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
