/** Progress steps of a sold order: the delivery to the buyer, or the return and refund. */
import { hasShipped, isConfirmedBySeller, isInAfterSales, isInFulfilment } from '@/orders/orderPhases'
import type { ProgressStep } from '@/orders/progressSteps'
import { OrderState, type Order } from '@/types/order'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import type { Side } from './soldNotice'

type ProgressOrder = Pick<Order, 'state' | 'stateName' | 'mode' | 'isAppraisal'>

const { unpaid, toShip, toPickUp, completed } = OrderState
const S = RefundState

function deliverySteps({ state, stateName, isAppraisal }: ProgressOrder, side: Side): ProgressStep[] {
  const isInAppraisal = side === 'seller' && isAppraisal > 0 && state === toShip
  const appraisalLabel = stateName === '鉴定中' ? stateName : ['鉴定中', stateName].join('/')
  return [
    { label: '待付款', isReached: true },
    { label: isInAppraisal ? appraisalLabel : '待发货', isReached: isConfirmedBySeller(state) },
    ...(state === toPickUp ? [] : [{ label: '待收货', isReached: hasShipped(state) }]),
    { label: '已完成', isReached: state === completed },
  ]
}

function refundSteps(state: number, refund: Partial<OrderRefund>): ProgressStep[] {
  const includesReturn = refund.refundType === RefundType.goods
  const returnMethod = Number(refund.refundMethod)
  const review = { label: '待审核', isReached: true }
  if (state === S.refused) return [review, { label: '审核失败', isReached: true, isFailure: true }]
  const isReturnedByCourier = includesReturn && returnMethod === RefundMethod.byCourier
  const isReturnedToStore = includesReturn && returnMethod === RefundMethod.toStore
  const showsReturn = isReturnedByCourier || isReturnedToStore || returnMethod === RefundMethod.refusedAtDoor
  return [
    review,
    ...(isReturnedByCourier ? [{ label: '待寄回', isReached: state >= S.approved }] : []),
    ...(showsReturn ? [{ label: '退货中', isReached: state >= S.goodsOnTheirWay }] : []),
    { label: '退款中', isReached: state >= (includesReturn ? S.goodsReceived : S.paying) },
    { label: '已退款', isReached: state === S.refunded },
  ]
}

export function soldSteps(order: ProgressOrder, refund: Partial<OrderRefund> = {}, side: Side): ProgressStep[] {
  const { state, mode } = order
  if (isInAfterSales(state)) return refundSteps(state, refund)
  const hasDeliverySteps = mode === DeliveryMode.mail && (state === unpaid || isInFulfilment(state))
  return hasDeliverySteps ? deliverySteps(order, side) : []
}
