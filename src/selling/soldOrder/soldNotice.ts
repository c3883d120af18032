/** Texts about the after-sales status of a sold order, worded differently for stores and sellers. */
import { isInAfterSales } from '@/orders/orderPhases'
import {
  ANY,
  BY_COURIER,
  casesOf,
  WITH_RETURN,
  IN_REVIEW,
  REFUSED_AT_DOOR,
  refundStateOf,
  TO_STORE,
  type Case,
} from '@/orders/refundCases'
import type { Order } from '@/types/order'
import { RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'

export type Side = 'store' | 'seller'

const S = RefundState
const REFUND_ONLY = [RefundType.money]
const BEFORE_REFUND = [S.goodsReceived, S.toPay]

interface Notice extends Record<Side, string> {
  /** Field with the time of this status. */
  time: keyof RefundTimes
  /** Appends the courier and tracking number of the return. */
  hasCourier?: boolean
}
const requestedNotice: Notice = {
  store: '客户提交了退款申请，退款处理中',
  seller: '买家已提交退款申请，等待您的答复处理',
  time: 'createDate',
}
const sameTextForBoth = (text: string): Notice => ({ store: text, seller: text, time: 'refundOverTime' })

const notices: Case<Notice>[] = [
  [ANY, IN_REVIEW, ANY, requestedNotice],
  [REFUND_ONLY, BEFORE_REFUND, ANY, requestedNotice],
  [
    REFUND_ONLY,
    [S.paying],
    ANY,
    { store: '客户提交了退款审核，退款处理中', seller: '买家提交了退款审核，退款处理中', time: 'refundReviewTime' },
  ],
  [
    WITH_RETURN,
    [S.approved],
    ANY,
    {
      store: '客户提交了退款审核，等待用户寄货中',
      seller: '买家提交了退款审核，等待商品退回',
      time: 'refundGoodReviewTime',
    },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    TO_STORE,
    { store: '等待客户送回门店', seller: '等待买家送回门店', time: 'refundGoodReviewTime' },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    BY_COURIER,
    { store: '客户已退货', seller: '买家已退货', time: 'expressTime', hasCourier: true },
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    REFUSED_AT_DOOR,
    { store: '客户已退货', seller: '买家已退货', time: 'refundGoodReviewTime' },
  ],
  [
    WITH_RETURN,
    [...BEFORE_REFUND, S.paying],
    ANY,
    { store: '商品已接收，等待支付中', seller: '商品已接收，等待退款支付中', time: 'receiveTime' },
  ],
  [[...REFUND_ONLY, ...WITH_RETURN], [S.refused], ANY, sameTextForBoth('审核失败')],
  [ANY, [S.refunded], ANY, sameTextForBoth('退款完成')],
  [ANY, [S.failed, S.cancelled], ANY, sameTextForBoth('退款失败')],
]

/**
 * The order's state decides, because the details of the request may load later. After a failed refund the order goes
 * back to its previous state, so only the request shows the failure.
 */
export function soldNotice({ state }: Pick<Order, 'state'>, refund: Partial<OrderRefund> = {}, side: Side) {
  const hasFailed = refund.refundState !== undefined && refundStateOf({ refundState: refund.refundState }) === S.failed
  if (!isInAfterSales(state) && !hasFailed) return undefined
  const refundState = isInAfterSales(state) ? state : S.failed
  const [notice] = casesOf({ refundType: 0, ...refund, refundState }, notices)
  const courier = notice?.hasCourier ? ['', refund.express, refund.expressNo].join(' ').trim() : ''
  return {
    text: notice && [notice[side], courier].filter(Boolean).join('，'),
    note: notice && refund[notice.time],
  }
}
