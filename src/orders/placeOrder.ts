import { sendOnce, informWithLink } from '@/sending/sendOnce'
import type { OrderRequest } from '@/types/checkout'
import { order_create } from '@/types/endpoints'
import { OrderState } from '@/types/order'

const orderListLink = (state?: number) => ({ label: '查看订单', to: 'mine/order/order', query: { state } })

export const placeOrder = (request: OrderRequest) =>
  sendOnce(order_create, request, {
    key: request.ids,
    message: '网络异常，订单可能已经提交。请先查看待付款的订单，以免重复购买',
    resultLink: orderListLink(OrderState.unpaid),
  })

/** Informs buyers who have left the checkout that the order was placed, with a link to their orders. */
export const notifyOrderPlaced = ({ hasStartedPayment }: { hasStartedPayment: boolean }) =>
  void (hasStartedPayment
    ? informWithLink('订单已提交，可在订单中查看付款结果', orderListLink())
    : informWithLink('订单已提交，尚未付款', orderListLink(OrderState.unpaid)))
