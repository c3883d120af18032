/**
 * Status of an after-sales request within an order: below the goods, or at the top if the request is for the whole
 * order.
 */
import type { Link } from '@/kit/pages'
import type { Order } from '@/types/order'
import { RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'
import {
  ANY,
  BY_COURIER,
  WITH_RETURN,
  IN_REVIEW,
  WITHOUT_RETURN,
  METHOD_NOT_CHOSEN,
  REFUSED_AT_DOOR,
  SHIPPED_BACK,
  TO_STORE,
  matchingResults,
  refundStateOf,
  type RefundStatus,
  type RefundCase,
} from './refundCases'

const S = RefundState
const WITHOUT_METHOD = [METHOD_NOT_CHOSEN]

/**
 * Texts below the goods. If the seller has given a reason, it is appended after `reasonPrefix`.
 * Columns: request types, states, return methods, result.
 */
const hints: RefundCase<[text: string, reasonPrefix?: string]>[] = [
  [ANY, IN_REVIEW, ANY, ['您已提交退款申请，等待审核中']],
  [WITHOUT_RETURN, [S.goodsReceived], ANY, ['您已提交退款申请，等待审核中']],
  [WITHOUT_RETURN, [S.toPay, S.paying], ANY, ['您提交的退款申请审核完成，等待卖家退款中']],
  [WITHOUT_RETURN, [S.refused], ANY, ['您提交的退款申请，审核失败，请联系商家', '；原因：']],
  [WITH_RETURN, [S.refused], ANY, ['您提交的退货申请，审核失败，请联系商家', '；失败原因：']],
  [WITH_RETURN, [S.approved], WITHOUT_METHOD, ['您提交的退款申请审核完成,请选择退货方式']],
  [WITH_RETURN, [S.approved], SHIPPED_BACK, ['您提交的退款申请审核完成，请填写物流信息']],
  [WITH_RETURN, [S.goodsOnTheirWay], TO_STORE, ['您提交的退款申请审核完成，请您把商品送回门店']],
  [WITH_RETURN, [S.goodsOnTheirWay], SHIPPED_BACK, ['商品已寄回，等待卖家确认收货']],
  [WITH_RETURN, [S.goodsReceived, S.toPay, S.paying], ANY, ['您寄回的商品卖家已接收，等待卖家退款中']],
  [ANY, [S.refunded], ANY, ['退款完成']],
  [ANY, [S.cancelled], ANY, ['已取消售后']],
  [ANY, [S.failed], ANY, ['退款失败']],
]

export function refundHintText(refund: RefundStatus & Pick<OrderRefund, 'refundFalseRes'>): string {
  const [hint] = matchingResults(refund, hints)
  if (!hint) return ''
  const [text, reasonPrefix] = hint
  return reasonPrefix && refund.refundFalseRes ? text + reasonPrefix + refund.refundFalseRes : text
}

const REFUND_ONLY = [RefundType.money]
/** Texts at the top of the order, in the same columns. `timeField` contains the time shown below the text. */
const notices: RefundCase<[text: string, timeField?: keyof RefundTimes]>[] = [
  [ANY, IN_REVIEW, ANY, ['退款申请已提交，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.goodsReceived, S.toPay], ANY, ['退款申请已提交，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.paying], ANY, ['退款申请审核完成，等待卖家退款中', 'refundReviewTime']],
  [WITH_RETURN, [S.approved], WITHOUT_METHOD, ['退款申请审核完成,请选择退货方式', 'refundGoodReviewTime']],
  [WITH_RETURN, [S.approved], SHIPPED_BACK, ['退款申请审核完成，请填写物流信息', 'refundGoodReviewTime']],
  [WITH_RETURN, [S.goodsOnTheirWay], TO_STORE, ['退款申请审核完成，请您把商品送回门店', 'refundGoodReviewTime']],
  [WITH_RETURN, [S.goodsOnTheirWay], BY_COURIER, ['商品已寄回，等待卖家确认收货', 'expressTime']],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    [...REFUSED_AT_DOOR, ...WITHOUT_METHOD],
    ['商品已寄回，等待卖家确认收货', 'refundGoodReviewTime'],
  ],
  [WITH_RETURN, [S.goodsReceived, S.toPay, S.paying], ANY, ['寄回的商品卖家已接收，等待卖家退款中', 'receiveTime']],
  [REFUND_ONLY, [S.refused], ANY, ['退款申请审核失败，请联系商家', 'refundOverTime']],
  [WITH_RETURN, [S.refused], ANY, ['退货申请审核失败，请联系商家', 'refundOverTime']],
  [ANY, [S.refunded], ANY, ['退款完成', 'refundOverTime']],
  [ANY, [S.failed], ANY, ['退款失败']],
]

/**
 * Returns the link to the page of an after-sales request. The buyer's page shows `refund` while it loads, if `refund`
 * includes the goods.
 */
export const refundLink = (refund: OrderRefund, opensSellerPage = false): Link =>
  opensSellerPage
    ? { to: 'merchant/refundDetail', query: { id: refund.id } }
    : {
        to: 'mine/refund/refundDetails/refundDetails',
        query: { id: refund.id, isrefund: refund.refundType },
        preview: { row: refund.listRefundProduct && refund },
      }

export interface RefundNotice {
  refund: OrderRefund
  /** Absent in some states: the notice then only links to the request. */
  text?: string
  /** Why the seller has refused the request. */
  reason?: string
  /** Time of the latest event. For a failed refund, the reason. */
  note?: string
}

/**
 * Returns the notice at the top of an order. Undefined if the order has no after-sales request, a cancelled one, or
 * separate ones for its goods.
 */
export function refundNotice(
  order: Pick<Order, 'orderRefundList' | 'deliverList' | 'refundFalseRes'>,
): RefundNotice | undefined {
  const [refund] = order.orderRefundList ?? []
  const lines = (order.deliverList ?? []).flatMap(({ extendDTOList = [] }) => extendDTOList)
  if (!refund || refundStateOf(refund) === S.cancelled || lines.some((it) => it.refundOrderList?.length))
    return undefined
  const [[text, timeField] = []] = matchingResults(refund, notices)
  const rejectionReason = refundStateOf(refund) === S.refused ? refund.refundFalseRes : undefined
  return {
    refund,
    text,
    reason: rejectionReason ? `失败原因：${rejectionReason}` : undefined,
    note: timeField ? refund[timeField] : text && order.refundFalseRes,
  }
}
