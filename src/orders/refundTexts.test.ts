import { expect, test } from 'vitest'
import type { Shipment } from '@/types/order'
import type { OrderRefund } from '@/types/refund'
import { refundHistory, refundSteps } from './refundHistory'
import { refundHintText, refundNotice } from './refundHints'

const refundRequest = (fields: Partial<OrderRefund>): OrderRefund => ({
  id: 1,
  orderId: 1,
  refundType: 1,
  refundState: 30,
  stateName: '',
  refundMoney: 1,
  createDate: '申请',
  refundReviewTime: '同意',
  refundGoodReviewTime: fields.refundType === 2 ? '同意' : undefined,
  expressTime: '寄出',
  receiveTime: '收到',
  refundOverTime: '结束',
  refundFalseRes: '超过七天',
  ...fields,
})

const [ASKED, MONEY_ONLY, COURIER, STORE] = ['退款申请已提交，等待审核中', 1, 1, 2]
/** Expected steps with the reached ones in brackets, and expected history with the current event in brackets. */
test.each<[string, Partial<OrderRefund>, string, string[]]>([
  [
    'refund without return, waiting for approval',
    { refundType: MONEY_ONLY, refundState: 39 },
    '[待审核] 退款中 已退款',
    [`${ASKED} 申请`],
  ],
  [
    'refund without return, approved',
    { refundType: MONEY_ONLY, refundState: 40 },
    '[待审核] [退款中] 已退款',
    ['[退款申请审核完成，等待卖家退款中 同意]', `${ASKED} 申请`],
  ],
  [
    'return approved, return method not chosen yet',
    { refundType: 2, refundState: 35 },
    '[待审核] 退款中 已退款',
    ['[退款申请审核完成,请选择退货方式 同意]', `${ASKED} 申请`],
  ],
  [
    'return of an appraised record, approved',
    { refundType: 2, refundState: 35, isAppraisal: 3 },
    '[待审核] 退款中 已退款',
    [`${ASKED} 申请`],
  ],
  [
    'return to the store, approved',
    { refundType: 2, refundState: 36, refundMethod: STORE },
    '[待审核] [退货中] 退款中 已退款',
    ['[退款申请审核完成，请您把商品送回门店 同意]', `${ASKED} 申请`],
  ],
  [
    'return by courier, refunded',
    { refundType: 2, refundState: 43, refundMethod: COURIER },
    '[待审核] [待寄回] [退货中] [退款中] [已退款]',
    [
      '[退款成功 结束]',
      '寄回的商品卖家已接收，等待退款中 收到',
      '商品已寄回，等待卖家确认收货 寄出',
      '退款申请审核完成，请填写物流信息 同意',
      `${ASKED} 申请`,
    ],
  ],
  ['refused', { refundState: 32 }, '[待审核] [审核失败]', ['[退款申请，审核失败 结束]', `${ASKED} 申请`]],
  [
    'failed, with an unknown state code',
    { refundState: 46 },
    '[待审核] [退款中] [退款失败]',
    ['退款失败 超过七天', '退款申请审核完成，等待卖家退款中 同意', `${ASKED} 申请`],
  ],
  ['cancelled', { refundState: 49 }, '[待审核]', ['[已取消售后 结束]', `${ASKED} 申请`]],
])('the refund page shows the progress and history of a request: %s', (_, fields, steps, history) => {
  const refund = refundRequest(fields)
  const withBrackets = (text: string, isMarked: boolean) => (isMarked ? `[${text}]` : text)
  expect(
    refundSteps(refund)
      .map((it) => withBrackets(it.label, it.isReached))
      .join(' '),
  ).toBe(steps)
  expect(refundHistory(refund).map((it) => withBrackets(`${it.text} ${it.note}`, it.isCurrent))).toEqual(history)
})

/** The same state has different texts at the top of an order and below its goods. */
test.each<[Partial<OrderRefund>, (string | undefined)[], string]>([
  [{ refundState: 40 }, [ASKED, undefined, '申请'], '您提交的退款申请审核完成，等待卖家退款中'],
  [
    { refundState: 32 },
    ['退款申请审核失败，请联系商家', '失败原因：超过七天', '结束'],
    '您提交的退款申请，审核失败，请联系商家；原因：超过七天',
  ],
  [
    { refundState: 32, refundFalseRes: undefined },
    ['退款申请审核失败，请联系商家', undefined, '结束'],
    '您提交的退款申请，审核失败，请联系商家',
  ],
  [
    { refundState: 36, refundType: 2, refundMethod: COURIER },
    ['商品已寄回，等待卖家确认收货', undefined, '寄出'],
    '商品已寄回，等待卖家确认收货',
  ],
  [{ refundState: 35, refundType: 2, refundMethod: STORE }, [undefined, undefined, undefined], ''],
  [{ refundState: 39, refundType: 3 }, [undefined, undefined, undefined], '您已提交退款申请，等待审核中'],
  [{ refundState: 42 }, ['退款失败', undefined, '账户已注销'], '退款失败'],
])('an order shows the expected notices for the refund request %o', (fields, notice, hint) => {
  const refund = refundRequest(fields)
  const { text, reason, note } = refundNotice({ orderRefundList: [refund], refundFalseRes: '账户已注销' })!
  expect([text, reason, note]).toEqual(notice)
  expect(refundHintText(refund)).toBe(hint)
})

test('an order shows no notice for a withdrawn refund request or for requests of single items', () => {
  expect(refundNotice({ orderRefundList: [refundRequest({ refundState: 49 })] })).toBeUndefined()
  const parcel = { extendDTOList: [{ refundOrderList: [refundRequest({})] }] } as Shipment
  expect(refundNotice({ orderRefundList: [refundRequest({})], deliverList: [parcel] })).toBeUndefined()
})
