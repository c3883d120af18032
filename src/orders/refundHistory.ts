/** History and progress steps of an after-sales request, for the page of the request. */
import { RefundMethod, RefundState, RefundType, type OrderRefund, type RefundTimes } from '@/types/refund'
import type { ProgressStep } from './progressSteps'
import {
  ANY,
  BY_COURIER,
  WITH_RETURN,
  IN_REVIEW,
  WITHOUT_RETURN,
  METHOD_NOT_CHOSEN,
  REFUSED_AT_DOOR,
  TO_STORE,
  matchingResults,
  refundStateOf,
  returnMethodOf,
  type RefundStatus,
  type RefundCase,
} from './refundCases'

const S = RefundState
const statesInOrder = [
  ...IN_REVIEW,
  S.approved,
  S.goodsOnTheirWay,
  S.goodsReceived,
  S.toPay,
  S.paying,
  S.failed,
  S.refunded,
]
/**
 * Returns `state` and all later states, as past events stay in the history. Leaves out `refused` and `cancelled`: the
 * history of such requests contains only the submission and the end.
 */
const statesFrom = (state: number) => statesInOrder.filter((it) => it >= state)

type RefundWithHistory = RefundStatus & RefundTimes & Pick<OrderRefund, 'isAppraisal' | 'refundFalseRes'>
/** `currentStates` are the states in which the event is highlighted as the current one. */
type HistoryEvent = [text: string, noteField: keyof RefundTimes | 'refundFalseRes', currentStates: number[]]

const methodChoice: HistoryEvent = ['退款申请审核完成,请选择退货方式', 'refundGoodReviewTime', [S.approved]]

/** Latest event first. Columns: request types, states, return methods, result. */
const events: RefundCase<HistoryEvent>[] = [
  [ANY, [S.refunded], ANY, ['退款成功', 'refundOverTime', [S.refunded]]],
  [ANY, [S.failed], ANY, ['退款失败', 'refundFalseRes', []]],
  [
    WITH_RETURN,
    statesFrom(S.goodsReceived),
    ANY,
    ['寄回的商品卖家已接收，等待退款中', 'receiveTime', [S.goodsReceived, S.toPay, S.paying]],
  ],
  [
    WITH_RETURN,
    statesFrom(S.goodsOnTheirWay),
    BY_COURIER,
    ['商品已寄回，等待卖家确认收货', 'expressTime', [S.goodsOnTheirWay]],
  ],
  [
    WITH_RETURN,
    statesFrom(S.goodsOnTheirWay),
    REFUSED_AT_DOOR,
    ['商品已寄回，等待卖家确认收货', 'refundGoodReviewTime', [S.goodsOnTheirWay]],
  ],
  [WITH_RETURN, statesFrom(S.approved), [METHOD_NOT_CHOSEN], methodChoice],
  [
    WITH_RETURN,
    statesFrom(S.approved),
    BY_COURIER,
    ['退款申请审核完成，请填写物流信息', 'refundGoodReviewTime', [S.approved]],
  ],
  [
    WITHOUT_RETURN,
    statesFrom(S.toPay),
    ANY,
    ['退款申请审核完成，等待卖家退款中', 'refundGoodReviewTime', [S.toPay, S.paying]],
  ],
  [
    WITH_RETURN,
    [S.goodsOnTheirWay],
    TO_STORE,
    ['退款申请审核完成，请您把商品送回门店', 'refundGoodReviewTime', [S.goodsOnTheirWay]],
  ],
  [ANY, [S.refused], ANY, ['退款申请，审核失败', 'refundOverTime', [S.refused]]],
  [ANY, [S.cancelled], ANY, ['已取消售后', 'refundOverTime', [S.cancelled]]],
  [ANY, [...statesInOrder, S.refused, S.cancelled], ANY, ['退款申请已提交，等待审核中', 'createDate', [S.requested]]],
]

/** For returns, the server stores the time of approval in `refundGoodReviewTime`, otherwise in `refundReviewTime`. */
const noteOf = (refund: RefundWithHistory, noteField: HistoryEvent[1]) =>
  noteField === 'refundGoodReviewTime' ? refund.refundGoodReviewTime || refund.refundReviewTime : refund[noteField]

/**
 * Returns the history of a request. Goods with an appraisal have no choice of return method, so that event is left out.
 */
export const refundHistory = (refund: RefundWithHistory) =>
  matchingResults(refund, events)
    .filter((event) => event !== methodChoice || !refund.isAppraisal)
    .map(([text, noteField, currentStates]) => ({
      text,
      note: noteOf(refund, noteField),
      isCurrent: currentStates.includes(refundStateOf(refund)),
    }))

export function refundSteps(refund: RefundStatus): ProgressStep[] {
  const state = refundStateOf(refund)
  const returnMethod = returnMethodOf(refund)
  const isReturn = refund.refundType === RefundType.goods
  const first = { label: '待审核', isReached: true }
  if (state === S.refused) return [first, { label: '审核失败', isReached: true, isFailure: true }]
  if (state === S.cancelled) return [first]
  const hasFailed = state === S.failed
  // State codes are in chronological order.
  const step = (label: string, firstState: number, isIncluded = true) =>
    isIncluded ? [{ label, isReached: state >= firstState }] : []
  return [
    first,
    ...step('待寄回', S.approved, isReturn && returnMethod === RefundMethod.byCourier),
    ...step('退货中', S.goodsOnTheirWay, isReturn && returnMethod !== METHOD_NOT_CHOSEN),
    ...step('退款中', isReturn ? S.goodsReceived : S.toPay),
    { label: hasFailed ? '退款失败' : '已退款', isReached: state >= S.failed, isFailure: hasFailed },
  ]
}
