import { stateName } from '../../src/orders/orderPhases'
import {
  orderRefund_sell_page,
  refund_apply,
  refund_goods,
  refund_history,
  refund_of_order,
  refund_pay,
  refund_pay_refuse,
  store_refund_detail,
  store_refunds,
} from '../../src/types/endpoints'
import { RefundState, RefundType } from '../../src/types/refund'
import type { StoreRefundProduct, StoreRefundDetail, StoreRefundRow } from '../../src/types/sales'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { lineOf, type ShopOrder } from '../orders/orders'
import { hasEnded, isRefunded, itemsByLine, type Refund, refundState } from '../orders/refunds'
import { toRefundResponse } from '../orders/refundResponses'
import { refundOptions } from '../orders/refundOptions'
import { isStaffOf, visibleOrderById, visibleOrder, soldOrders } from '../orders/orderViews'
import { toYuan } from '../shop/prices'
import { total } from '../shop/products'
import { specifications } from '../shop/productResponses'
import type { Row } from '../table'
import { timeText } from '../time'
import { type Decision, reviewReturnedGoods, reviewPayment, reviewAfterSalesRequest } from './refundDecisions'

interface RefundWithOrder {
  order: Row<ShopOrder>
  refund: Refund
}

/** Values of `refundStates`: the tabs of the seller's after-sales list. `AfterSalesTab` is for the buyer's list. */
const [UNDER_WAY, FAILED, COMPLETED] = [1, 2, 3]
function sellerTabOf(refund: Refund): number {
  if (!hasEnded(refund)) return UNDER_WAY
  return isRefunded(refund) ? COMPLETED : FAILED
}

/** The after-sales requests for these orders, newest first. */
const refundsOf = (orders: Row<ShopOrder>[]): RefundWithOrder[] =>
  orders
    .flatMap((order) => order.refunds.map((refund) => ({ order, refund })))
    .sort((a, b) => b.refund.steps[0]!.time.getTime() - a.refund.steps[0]!.time.getTime())

/** Returns the after-sales request with the `id` in the request, if the user can decide on it. */
function visibleRefund(request: ApiRequest): RefundWithOrder {
  const { order } = request.world.orders.getRefund(request.number('id'))
  const orderForUser = visibleOrderById(request, order.id)
  const refund = orderForUser.refunds.find(({ id }) => id === request.number('id'))
  if (!refund || !isSellerOrStaff(request, orderForUser)) throw new ApiError('该售后记录不存在')
  return { order: orderForUser, refund }
}
/** Whether the user sells goods of the order or works in its store. Buyers can't decide on after-sales requests. */
const isSellerOrStaff = (request: ApiRequest, order: ShopOrder) =>
  isStaffOf(request.requireUser(), order) ||
  order.lines.some(({ goods }) => goods.supplierId === request.requireUser().supplierId)

function refundedProducts({ order, refund }: RefundWithOrder): StoreRefundProduct[] {
  return itemsByLine(refund).map((it) => {
    const { goods, values, price, appraisalResult } = lineOf(order, it)
    return {
      image: goods.pic,
      title: goods.title,
      specsList: specifications({ values }),
      money: toYuan(price),
      quantity: it.quantity,
      appraisalDeliverExtend: appraisalResult,
    }
  })
}

const toStoreRefundResponse = ({ order, refund }: RefundWithOrder): StoreRefundRow => ({
  id: refund.id,
  orderId: order.id,
  productList: refundedProducts({ order, refund }),
  quantity: total(refund.items.map(({ quantity }) => quantity)),
  refundMoney: toYuan(refund.money),
  refundStateName: stateName(refundState(refund)),
})

/** Returns of goods have their own list of reasons. */
const reasonName = ({ type, reason }: Refund) =>
  refundOptions[type === RefundType.goods ? 'reason' : 'refund'].find(({ value }) => value === reason)?.label

/** Response fields if the buyer refused an appraisal result. The platform then makes the refund without the seller. */
const PLATFORM_REFUND = { appraisalResult: 2, refuseState: 2 }

function toStoreRefundDetail({ order, refund }: RefundWithOrder): StoreRefundDetail {
  const { type, method, remarks, photos, refusalReason, courier, isHandledByPlatform, steps } = refund
  return {
    ...toStoreRefundResponse({ order, refund }),
    refundState: refundState(refund),
    refundType: type,
    refundMethod: method,
    createdDate: timeText(steps[0]!.time),
    refundReasonName: reasonName(refund),
    remarks,
    imgUrl: photos,
    refundFalseRes: refusalReason,
    ...(isHandledByPlatform && PLATFORM_REFUND),
    express: courier,
    // The app tracks returned goods by the id of the after-sales request.
    deliverId: courier && refund.id,
  }
}

/** By `RefundState`: the action that leads to the state, and who performs it. */
const actions: Record<number, { name: string; actor: '买家' | '卖家' }> = {
  [RefundState.requested]: { name: '提交申请', actor: '买家' },
  [RefundState.refused]: { name: '拒绝申请', actor: '卖家' },
  [RefundState.approved]: { name: '同意退货', actor: '卖家' },
  [RefundState.goodsOnTheirWay]: { name: '寄回商品', actor: '买家' },
  [RefundState.goodsReceived]: { name: '收到退货', actor: '卖家' },
  [RefundState.toPay]: { name: '同意退款', actor: '卖家' },
  [RefundState.paying]: { name: '确认退款', actor: '卖家' },
  [RefundState.failed]: { name: '拒绝退款', actor: '卖家' },
  [RefundState.refunded]: { name: '完成退款', actor: '卖家' },
  [RefundState.cancelled]: { name: '取消申请', actor: '买家' },
}
const typeNames: Record<number, string> = {
  [RefundType.money]: '只退款',
  [RefundType.goods]: '退货并退款',
  [RefundType.difference]: '退差价',
}

const readDecision = (request: ApiRequest): Decision => {
  const isPassed = request.number('checkState') === 1
  return { isPassed, refusalReason: isPassed ? undefined : request.text('refundFalseRes') }
}

/** Endpoints for sellers and stores to see after-sales requests and decide on them. */
export function refundReviewRoutes({ get, post, put }: Endpoints) {
  get(orderRefund_sell_page, (request) => {
    const tab = request.number('refundStates')
    const refunds = refundsOf(soldOrders(request.world, request.requireUser())).filter(
      ({ refund }) => !tab || sellerTabOf(refund) === tab,
    )
    return { list: request.paginate(refunds).map(({ order, refund }) => toRefundResponse(order, refund)) }
  })
  get(store_refunds, (request) => {
    const storeId = request.number('merchantId')
    const orders = request.world.orders
      .all()
      .filter((it) => (it.shopId ?? it.merchantId) === storeId && isStaffOf(request.requireUser(), it))
    return { list: request.paginate(refundsOf(orders)).map(toStoreRefundResponse) }
  })
  get(store_refund_detail, (request) => toStoreRefundDetail(visibleRefund(request)))

  get(refund_of_order, (request) => {
    const order = visibleOrder(request, 'orderId')
    const latestRefund = order.refunds.at(-1)
    return latestRefund ? toRefundResponse(order, latestRefund) : null
  })
  get(refund_history, (request) => {
    const order = visibleOrder(request, 'orderId')
    const refund = order.refunds.at(-1)
    if (!refund) return null
    const { express, ...detail } = toStoreRefundDetail({ order, refund })
    const dto = refund.steps.map(({ state, time }) => ({
      remarks: actions[state]?.name ?? '',
      userName: actions[state]?.actor ?? '',
      updateNowValue: stateName(state),
      createDate: timeText(time),
    }))
    return { ...detail, ...express, refundTypeName: typeNames[refund.type] ?? '', dto }
  })

  /** Returns a handler that applies the decision in the request, or the one that `getDecision` returns. */
  const decisionHandler =
    (reviewRefund: (world: ApiRequest['world'], id: number, decision: Decision) => void, getDecision = readDecision) =>
    (request: ApiRequest) => {
      reviewRefund(request.world, visibleRefund(request).refund.id, getDecision(request))
      return null
    }
  get(refund_apply, decisionHandler(reviewAfterSalesRequest))
  put(refund_goods, decisionHandler(reviewReturnedGoods))
  // Refusals have their own endpoint, so `refund_pay` always approves.
  post(
    refund_pay,
    decisionHandler(reviewPayment, () => ({ isPassed: true })),
  )
  post(refund_pay_refuse, decisionHandler(reviewPayment))
}
