/** Texts about the after-sales status of an order whose parcel goes through the appraisal centre. */
import {
  ANY,
  BY_COURIER,
  casesOf,
  GOODS,
  IN_REVIEW,
  NOT_CHOSEN,
  REFUSED_AT_DOOR,
  SENT,
  refundStateOf,
  TO_STORE,
  type Case,
} from '@/orders/refundCases'
import { RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'
import type { ParcelDetail } from '@/types/sales'

const S = RefundState
const REFUND_ONLY = [RefundType.money]
const DONE = '您提交的退款申请审核完成'

const notices: Case<[text: string, time?: keyof RefundTimes]>[] = [
  [ANY, IN_REVIEW, ANY, ['您已提交退款申请，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.goodsReceived, S.toPay], ANY, ['您已提交退款申请，等待审核中', 'createDate']],
  [REFUND_ONLY, [S.paying], ANY, [`${DONE}，等待卖家退款中`, 'refundReviewTime']],
  [GOODS, [S.approved], [NOT_CHOSEN], [`${DONE},请选择退货方式`, 'refundGoodReviewTime']],
  [GOODS, [S.approved], SENT, [`${DONE}，请填写物流信息`, 'refundGoodReviewTime']],
  [GOODS, [S.goodsOnTheirWay], TO_STORE, [`${DONE}，请您把商品送回门店`, 'refundGoodReviewTime']],
  [REFUND_ONLY, [S.refused], ANY, ['您提交的退款申请，审核失败，请联系商家', 'refundOverTime']],
  [GOODS, [S.refused], ANY, ['您提交的退货申请，审核失败，请联系商家', 'refundOverTime']],
  [GOODS, [S.goodsOnTheirWay], BY_COURIER, ['商品已寄回，等待卖家确认收货', 'expressTime']],
  [GOODS, [S.goodsOnTheirWay], REFUSED_AT_DOOR, ['商品已寄回，等待卖家确认收货', 'refundGoodReviewTime']],
  [GOODS, [S.goodsReceived, S.toPay, S.paying], ANY, ['您寄回的商品卖家已接收，等待卖家退款中', 'receiveTime']],
  [ANY, [S.refunded], ANY, ['退款完成', 'refundOverTime']],
  [ANY, [S.failed], ANY, ['退款失败']],
]

/**
 * Returns undefined if the order has no request, if its request was cancelled, or if single products have requests of
 * their own.
 */
export function parcelNotice({ orderRefundList = [], deliverList = [], refundFalseRes }: ParcelDetail) {
  const [refund] = orderRefundList
  const lines = deliverList.flatMap(({ extendDTOList = [] }) => extendDTOList)
  if (!refund || refundStateOf(refund) === S.cancelled || lines.some((it) => it.refundOrderList?.length))
    return undefined
  const [[text, time] = []] = casesOf(refund, notices)
  return { refund, text, reason: reasonOf(refund), note: time ? refund[time] : text && refundFalseRes }
}
const reasonOf = (refund: OrderRefund) =>
  refundStateOf(refund) === S.refused && refund.refundFalseRes ? `失败原因：${refund.refundFalseRes}` : undefined
