import { hasShipped, hasProgressSteps, isInFulfilment, isPaid } from '@/orders/orderPhases'
import type { ProgressStep } from '@/orders/progressSteps'
import { OrderState, type Order } from '@/types/order'
import { DeliveryMode, OtcFlag } from '@/types/shop'

type ProgressOrder = Pick<Order, 'state' | 'stateName' | 'mode' | 'isOtc' | 'isAppraisal'>

const { toConfirm, toShip, toPickUp, received, completed, toPrescribe, prescriptionFailed, prescriptionRejected } =
  OrderState

/**
 * Returns the label of the step between payment and shipping. During this step, the server's `stateName` is more
 * specific.
 */
function preparationLabel({ state, stateName, mode, isAppraisal }: ProgressOrder): string {
  if (mode === DeliveryMode.pickup) return '待自提'
  if (state !== toConfirm && state !== toShip) return '待发货'
  const isAppraised = state === toShip && isAppraisal > 0
  return [...new Set([...(isAppraised ? ['鉴定中'] : []), stateName])].join('/')
}

/** Returns the progress steps; none for orders that were cancelled or closed, or are in after-sales as a whole. */
export function stepsOf(order: ProgressOrder): ProgressStep[] {
  const { state, mode, isOtc } = order
  if (!hasProgressSteps(state)) return []

  const isPickup = mode === DeliveryMode.pickup
  const needsPrescription = isOtc === OtcFlag.prescription
  const hasPaid = isPaid(state)
  const hasFailed = state === prescriptionFailed
  const step = (label: string, isReached: boolean, isIncluded = true) => (isIncluded ? [{ label, isReached }] : [])
  return [
    ...step('待付款', true),
    ...step('开处方', hasPaid, needsPrescription),
    ...step('开方失败', true, hasFailed),
    ...step(hasFailed ? '重新开方' : '处方审核', hasPaid && state !== toPrescribe && !hasFailed, needsPrescription),
    ...step('审方失败', true, state === prescriptionRejected),
    ...step(preparationLabel(order), isInFulfilment(state), hasPaid),
    ...step('待收货', hasShipped(state) || state === toPickUp, !isPickup),
    ...step(isPickup ? '已自提' : '已完成', state === completed || (isPickup && state === received)),
  ]
}
