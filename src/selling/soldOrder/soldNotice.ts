/** Texts about the after-sales status of a sold order, worded differently for stores and sellers. */
import { isInAfterSales } from '@/orders/orderPhases'
import {
  ANY,
  BY_COURIER,
  matchingResults,
  WITH_RETURN,
  IN_REVIEW,
  REFUSED_AT_DOOR,
  refundStateOf,
  TO_STORE,
  type RefundCase,
} from '@/orders/refundCases'
import type { Order } from '@/types/order'
import { RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'

/** Who views the order. */
export type Side = 'store' | 'seller'

const S = RefundState
const REFUND_ONLY = [RefundType.money]
const AWAITING_PAYMENT = [S.goodsReceived, S.toPay]

interface Notice extends Record<Side, string> {
  /** Field of the after-sales request with the time of this status. */
  timeField: keyof RefundTimes
  /** Appends the courier and tracking number of the return. */
  showsCourier?: boolean
}
const requestedNotice: Notice = {
  store: '客户提交了退款申请，退款处理中',
  seller: '买家已提交退款申请，等待您的答复处理',
  timeField: 'createDate',
}
const closedNotice = (text: string): Notice => ({ store: text, seller: text, timeField: 'refundOverTime' })

/** Each row: request types, refund states, return methods, and the notice for requests that match all three. */
const notices: RefundCase<Notice>[] = [
  [ANY, IN_REVIEW, ANY, requestedNotice],
  [REFUND_ONLY, AWAITING_PAYMENT, ANY, requestedNotice],
  [
    REFUND_ONLY,
    [S.paying],
    ANY,
    {
      store: '客户提交了退款审核，退款处理中',
      seller: '买家提交了退款审核，退款处理中',
      timeField: 'refundReviewTime',
    },
  ],
  [
    WITH_RETURN,
    [S.approved],
    ANY,
    {
      store: '客户提交了退款审核，等待用户寄货中',
      seller: '买家提交了退款审核，等待商品退回',
      timeField: 'refundGoodReviewTime',
    },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    TO_STORE,
    { store: '等待客户送回门店', seller: '等待买家送回门店', timeField: 'refundGoodReviewTime' },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    BY_COURIER,
    { store: '客户已退货', seller: '买家已退货', timeField: 'expressTime', showsCourier: true },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    REFUSED_AT_DOOR,
    { store: '客户已退货', seller: '买家已退货', timeField: 'refundGoodReviewTime' },
  ],
  [
    WITH_RETURN,
    [...AWAITING_PAYMENT, S.paying],
    ANY,
    { store: '商品已接收，等待支付中', seller: '商品已接收，等待退款支付中', timeField: 'receiveTime' },
  ],
  [[...REFUND_ONLY, ...WITH_RETURN], [S.refused], ANY, closedNotice('审核失败')],
  [ANY, [S.refunded], ANY, closedNotice('退款完成')],
  [ANY, [S.failed, S.cancelled], ANY, closedNotice('退款失败')],
]

/** Type of the after-sales request until it has loaded; matches only the rows for any type. */
const UNKNOWN_TYPE = 0

/**
 * Returns the status of an after-sales request for the whole order, or of a failed refund; otherwise undefined. An
 * order takes on the state of such a request, so the status is known before the request has loaded. After a failed
 * refund the order returns to its previous state, so only the request shows the failure.
 */
export function soldNotice({ state }: Pick<Order, 'state'>, refund: Partial<OrderRefund> = {}, side: Side) {
  const hasFailed = refund.refundState !== undefined && refundStateOf({ refundState: refund.refundState }) === S.failed
  if (!isInAfterSales(state) && !hasFailed) return undefined
  const refundState = isInAfterSales(state) ? state : S.failed
  const [notice] = matchingResults({ refundType: UNKNOWN_TYPE, ...refund, refundState }, notices)
  const courier = notice?.showsCourier ? [refund.express, refund.expressNo].join(' ').trim() : ''
  return {
    text: notice && [notice[side], courier].filter(Boolean).join('，'),
    note: notice && refund[notice.timeField],
  }
}
