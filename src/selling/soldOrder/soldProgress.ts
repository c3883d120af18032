/** Progress steps of a sold order: the delivery to the buyer, or the return and refund. */
import { hasLeft, isConfirmed, isInAfterSales, isOnCourse } from '@/orders/orderPhases'
import type { Step } from '@/orders/progressSteps'
import { OrderState, type Order } from '@/types/order'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'
import { DeliveryMode } from '@/types/shop'
import type { Side } from './soldNotice'

type Going = Pick<Order, 'state' | 'stateName' | 'mode' | 'isAppraisal'>

const { unpaid, toShip, toPickUp, completed } = OrderState
const S = RefundState

function wayToBuyer({ state, stateName, isAppraisal }: Going, side: Side): Step[] {
  const isAppraised = side === 'seller' && isAppraisal > 0 && state === toShip
  return [
    { label: '待付款', reached: true },
    { label: isAppraised ? [...new Set(['鉴定中', stateName])].join('/') : '待发货', reached: isConfirmed(state) },
    ...(state === toPickUp ? [] : [{ label: '待收货', reached: hasLeft(state) }]),
    { label: '已完成', reached: state === completed },
  ]
}

function wayBack(state: number, refund: Partial<OrderRefund>): Step[] {
  const [kind, way] = [refund.refundType, Number(refund.refundMethod)]
  const review = { label: '待审核', reached: true }
  if (state === S.refused) return [review, { label: '审核失败', reached: true, isBad: true }]
  const isSent = kind === RefundType.goods && way === RefundMethod.byCourier
  const isBrought = kind === RefundType.goods && way === RefundMethod.toStore
  const comesBack = isSent || isBrought || way === RefundMethod.refusedAtDoor
  return [
    review,
    ...(isSent ? [{ label: '待寄回', reached: state >= S.approved }] : []),
    ...(comesBack ? [{ label: '退货中', reached: state >= S.goodsOnTheirWay }] : []),
    { label: '退款中', reached: state >= (kind === RefundType.goods ? S.goodsReceived : S.paying) },
    { label: '已退款', reached: state === S.refunded },
  ]
}

export function soldSteps(order: Going, refund: Partial<OrderRefund> = {}, side: Side): Step[] {
  const { state, mode } = order
  if (isInAfterSales(state)) return wayBack(state, refund)
  const isSent = mode === DeliveryMode.mail && (state === unpaid || isOnCourse(state))
  return isSent ? wayToBuyer(order, side) : []
}
