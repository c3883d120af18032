/** Texts about the after-sales status of an order whose parcel goes through the appraisal centre. */
import {
  ANY,
  BY_COURIER,
  matchingResults,
  WITH_RETURN,
  IN_REVIEW,
  METHOD_NOT_CHOSEN,
  REFUSED_AT_DOOR,
  SHIPPED_BACK,
  refundStateOf,
  TO_STORE,
  type RefundCase,
} from '@/orders/refundCases'
import { RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'
import type { ParcelDetail } from '@/types/sales'

const S = RefundState
const REFUND_ONLY = [RefundType.money]
const REVIEWED = '您提交的退款申请审核完成'

/**
 * Texts by type, state and return method of the after-sales request. `timeField` contains the time shown below the
 * text.
 */
const notices: RefundCase<[text: string, timeField?: keyof RefundTimes]>[] = [
  [ANY, IN_REVIEW, ANY, ['您已提交退款申请，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.goodsReceived, S.toPay], ANY, ['您已提交退款申请，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.paying], ANY, [`${REVIEWED}，等待卖家退款中`, 'refundReviewTime']],
  [WITH_RETURN, [S.approved], [METHOD_NOT_CHOSEN], [`${REVIEWED},请选择退货方式`, 'refundGoodReviewTime']],
  [WITH_RETURN, [S.approved], SHIPPED_BACK, [`${REVIEWED}，请填写物流信息`, 'refundGoodReviewTime']],
  [WITH_RETURN, [S.goodsOnTheirWay], TO_STORE, [`${REVIEWED}，请您把商品送回门店`, 'refundGoodReviewTime']],
  [REFUND_ONLY, [S.refused], ANY, ['您提交的退款申请，审核失败，请联系商家', 'refundOverTime']],
  [WITH_RETURN, [S.refused], ANY, ['您提交的退货申请，审核失败，请联系商家', 'refundOverTime']],
  [WITH_RETURN, [S.goodsOnTheirWay], BY_COURIER, ['商品已寄回，等待卖家确认收货', 'expressTime']],
  [WITH_RETURN, [S.goodsOnTheirWay], REFUSED_AT_DOOR, ['商品已寄回，等待卖家确认收货', 'refundGoodReviewTime']],
  [WITH_RETURN, [S.goodsReceived, S.toPay, S.paying], ANY, ['您寄回的商品卖家已接收，等待卖家退款中', 'receiveTime']],
  [ANY, [S.refunded], ANY, ['退款完成', 'refundOverTime']],
  [ANY, [S.failed], ANY, ['退款失败']],
]

/**
 * Returns the notice at the top of the parcel's page. Returns undefined if the order has no after-sales request, a
 * cancelled one, or separate requests for its goods.
 */
export function parcelNotice({ orderRefundList = [], deliverList = [], refundFalseRes }: ParcelDetail) {
  const [refund] = orderRefundList
  const lines = deliverList.flatMap(({ extendDTOList = [] }) => extendDTOList)
  if (!refund || refundStateOf(refund) === S.cancelled || lines.some((it) => it.refundOrderList?.length))
    return undefined
  const [matchingNotice] = matchingResults(refund, notices)
  const [text, timeField] = matchingNotice ?? []
  // A failed refund has no time. The notice shows why it has failed instead.
  const note = timeField ? refund[timeField] : text && refundFalseRes
  return { refund, text, reason: refusalText(refund), note }
}
const refusalText = (refund: OrderRefund) =>
  refundStateOf(refund) === S.refused && refund.refundFalseRes ? `失败原因：${refund.refundFalseRes}` : undefined
