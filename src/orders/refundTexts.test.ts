import { expect, test } from 'vitest'
import type { Shipment } from '@/types/order'
import { AppraisalType } from '@/types/checkout'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'
import { refundHistory, refundSteps } from './refundHistory'
import { refundHintText, refundNotice } from './refundHints'

/** After-sales request whose times are replaced by the names of the events, to show which time a text uses. */
const refundRequest = (fields: Partial<OrderRefund>): OrderRefund => ({
  id: 1,
  orderId: 1,
  refundType: RefundType.money,
  refundState: RefundState.requested,
  stateName: '',
  refundMoney: 1,
  createDate: '申请',
  refundReviewTime: '同意',
  refundGoodReviewTime: fields.refundType === RefundType.goods ? '同意' : undefined,
  expressTime: '寄出',
  receiveTime: '收到',
  refundOverTime: '结束',
  refundFalseRes: '超过七天',
  ...fields,
})

const FAILURE_REASON = '账户已注销'
const REQUESTED_TEXT = '退款申请已提交，等待审核中'
/** A code that isn't in `RefundState`; the server may return such codes for failures. */
const UNKNOWN_FAILURE = 46

/** Each row: title, request, steps with the reached ones in brackets, history with the current event in brackets. */
test.each<[string, Partial<OrderRefund>, string, string[]]>([
  [
    'refund without return, waiting for approval',
    { refundType: RefundType.money, refundState: RefundState.goodsReceived },
    '[待审核] 退款中 已退款',
    [`${REQUESTED_TEXT} 申请`],
  ],
  [
    'refund without return, approved',
    { refundType: RefundType.money, refundState: RefundState.toPay },
    '[待审核] [退款中] 已退款',
    ['[退款申请审核完成，等待卖家退款中 同意]', `${REQUESTED_TEXT} 申请`],
  ],
  [
    'return approved, return method not chosen yet',
    { refundType: RefundType.goods, refundState: RefundState.approved },
    '[待审核] 退款中 已退款',
    ['[退款申请审核完成,请选择退货方式 同意]', `${REQUESTED_TEXT} 申请`],
  ],
  [
    'return of an appraised record, approved',
    { refundType: RefundType.goods, refundState: RefundState.approved, isAppraisal: AppraisalType.both },
    '[待审核] 退款中 已退款',
    [`${REQUESTED_TEXT} 申请`],
  ],
  [
    'return to the store, approved',
    { refundType: RefundType.goods, refundState: RefundState.goodsOnTheirWay, refundMethod: RefundMethod.toStore },
    '[待审核] [退货中] 退款中 已退款',
    ['[退款申请审核完成，请您把商品送回门店 同意]', `${REQUESTED_TEXT} 申请`],
  ],
  [
    'return by courier, refunded',
    { refundType: RefundType.goods, refundState: RefundState.refunded, refundMethod: RefundMethod.byCourier },
    '[待审核] [待寄回] [退货中] [退款中] [已退款]',
    [
      '[退款成功 结束]',
      '寄回的商品卖家已接收，等待退款中 收到',
      '商品已寄回，等待卖家确认收货 寄出',
      '退款申请审核完成，请填写物流信息 同意',
      `${REQUESTED_TEXT} 申请`,
    ],
  ],
  [
    'refused',
    { refundState: RefundState.refused },
    '[待审核] [审核失败]',
    ['[退款申请，审核失败 结束]', `${REQUESTED_TEXT} 申请`],
  ],
  [
    'failed, with an unknown state code',
    { refundState: UNKNOWN_FAILURE },
    '[待审核] [退款中] [退款失败]',
    ['退款失败 超过七天', '退款申请审核完成，等待卖家退款中 同意', `${REQUESTED_TEXT} 申请`],
  ],
  ['cancelled', { refundState: RefundState.cancelled }, '[待审核]', ['[已取消售后 结束]', `${REQUESTED_TEXT} 申请`]],
])('the page of an after-sales request shows its progress and history: %s', (_, fields, steps, history) => {
  const refund = refundRequest(fields)
  const withBrackets = (text: string, isMarked: boolean) => (isMarked ? `[${text}]` : text)
  expect(
    refundSteps(refund)
      .map((it) => withBrackets(it.label, it.isReached))
      .join(' '),
  ).toBe(steps)
  expect(refundHistory(refund).map((it) => withBrackets(`${it.text} ${it.note}`, it.isCurrent))).toEqual(history)
})

/** Each row: the request; text, reason and note at the top of the order; text below the goods. */
test.each<[Partial<OrderRefund>, (string | undefined)[], string]>([
  [{ refundState: RefundState.toPay }, [REQUESTED_TEXT, undefined, '申请'], '您提交的退款申请审核完成，等待卖家退款中'],
  [
    { refundState: RefundState.refused },
    ['退款申请审核失败，请联系商家', '失败原因：超过七天', '结束'],
    '您提交的退款申请，审核失败，请联系商家；原因：超过七天',
  ],
  [
    { refundState: RefundState.refused, refundFalseRes: undefined },
    ['退款申请审核失败，请联系商家', undefined, '结束'],
    '您提交的退款申请，审核失败，请联系商家',
  ],
  [
    { refundState: RefundState.goodsOnTheirWay, refundType: RefundType.goods, refundMethod: RefundMethod.byCourier },
    ['商品已寄回，等待卖家确认收货', undefined, '寄出'],
    '商品已寄回，等待卖家确认收货',
  ],
  [
    { refundState: RefundState.approved, refundType: RefundType.goods, refundMethod: RefundMethod.toStore },
    [undefined, undefined, undefined],
    '',
  ],
  [
    { refundState: RefundState.goodsReceived, refundType: RefundType.difference },
    [undefined, undefined, undefined],
    '您已提交退款申请，等待审核中',
  ],
  [{ refundState: RefundState.failed }, ['退款失败', undefined, FAILURE_REASON], '退款失败'],
])('an order shows the status of the after-sales request %o at the top and below the goods', (fields, notice, hint) => {
  const refund = refundRequest(fields)
  const { text, reason, note } = refundNotice({ orderRefundList: [refund], refundFalseRes: FAILURE_REASON })!
  expect([text, reason, note]).toEqual(notice)
  expect(refundHintText(refund)).toBe(hint)
})

test('an order shows no notice at the top for a cancelled after-sales request or for requests about single items', () => {
  expect(refundNotice({ orderRefundList: [refundRequest({ refundState: RefundState.cancelled })] })).toBeUndefined()
  const parcel = { extendDTOList: [{ refundOrderList: [refundRequest({})] }] } as Shipment
  expect(refundNotice({ orderRefundList: [refundRequest({})], deliverList: [parcel] })).toBeUndefined()
})
