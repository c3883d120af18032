import { stateName } from '../../src/orders/orderPhases'
import { type OrderRefund, RefundMethod, RefundState, RefundType } from '../../src/types/refund'
import { DeliveryMode } from '../../src/types/shop'
import { toYuan } from '../shop/prices'
import { specificationsJson } from '../shop/productResponses'
import type { Row } from '../table'
import { timeText } from '../time'
import { lineOf, type ShopOrder } from './orders'
import { hasEnded, itemsByLine, timeOfState, type Refund, refundState } from './refunds'
import { refundedPoints } from './refundSteps'

const { approved, goodsOnTheirWay, goodsReceived, toPay } = RefundState

/** Times of the steps of an after-sales request; undefined for steps that it hasn't reached or doesn't have. */
function timeFields(refund: Refund) {
  const isReturn = refund.type === RefundType.goods
  const timeReached = (...states: number[]) => {
    const time = timeOfState(refund, ...states)
    return time && timeText(time)
  }
  return {
    createDate: timeText(refund.steps[0]!.time),
    refundReviewTime: isReturn ? undefined : timeReached(toPay),
    refundGoodReviewTime: isReturn ? timeReached(approved, goodsOnTheirWay) : undefined,
    expressTime: refund.method === RefundMethod.byCourier ? timeReached(goodsOnTheirWay) : undefined,
    receiveTime: isReturn ? timeReached(goodsReceived) : undefined,
    refundOverTime: hasEnded(refund) ? timeReached(refundState(refund)) : undefined,
  }
}

export function toRefundResponse(order: Row<ShopOrder>, refund: Refund): OrderRefund {
  const { type, method, money, fees, reason, remarks, photos, refusalReason, courier } = refund
  const state = refundState(refund)
  return {
    id: refund.id,
    orderId: order.id,
    refundType: type,
    refundState: state,
    stateName: stateName(state),
    refundMethod: method,
    isAppraisal: order.appraisalType,
    refundReason: reason,
    remarks,
    imgUrl: photos,
    refundMoney: toYuan(money),
    ...(fees > 0 && { refundPayMoney: toYuan(money - fees), refundExpressFee: toYuan(fees) }),
    integral: refundedPoints(order, refund),
    refundFalseRes: refusalReason,
    ...timeFields(refund),
    ...courier,
    // The app tracks returned goods by the id of the after-sales request.
    deliverId: courier && refund.id,
    listRefundProduct: itemsByLine(refund).map((it) => {
      const { goods, values, price } = lineOf(order, it)
      return {
        productId: goods.id,
        productName: goods.title,
        pic: goods.pic,
        history: JSON.stringify({ pic: goods.pic }),
        specs: specificationsJson(values),
        payMoney: toYuan(price),
        integral: goods.integral,
        refundStock: it.quantity,
        isJs: order.mode === DeliveryMode.sameCity,
      }
    }),
  }
}
