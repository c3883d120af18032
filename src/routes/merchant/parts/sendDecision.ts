import { call } from '@/kit/http'
import { hasEndedWithoutRefund } from '@/orders/orderPhases'
import { sendForm } from '@/sending/sendForm'
import type { Endpoint } from '@/types/endpoint'
import { refund_apply, refund_goods, refund_pay, refund_pay_refuse, store_refund_detail } from '@/types/endpoints'
import { RefundState } from '@/types/refund'
import type { StoreRefundDetail } from '@/types/sales'
import type { Review } from './refundTexts'

/** Refund to the original payment method, which is the only option. */
const SAME_WAY = 1

/**
 * Submits a decision on an after-sales request. Money must be refunded only once, so after a dropped response the state
 * of the request shows whether the decision has arrived. A colleague may have decided otherwise, or the buyer may have
 * cancelled the request.
 */
export async function sendDecision(refund: StoreRefundDetail, review: Review, isPassed: boolean, whyNot: string) {
  const { id, orderId, refundState, refundType } = refund
  async function findDecided(): Promise<StoreRefundDetail | false | undefined> {
    const answer = await call('GET', store_refund_detail, { id })
    if (!answer.ok || !answer.data) return undefined
    const { refundState: state } = answer.data
    const isDecided = state !== refundState && state !== RefundState.cancelled
    return isDecided && hasEndedWithoutRefund(state) === !isPassed && answer.data
  }
  const key = `${id} ${refundState}`
  const send = async <Sent extends object>(path: Endpoint<null, Sent>, fields: Sent, method: 'GET' | 'POST' | 'PUT') =>
    (await sendForm(path, fields, { key, findOnServer: findDecided, method })).ok

  if (review === 'payment') {
    const { express: _express, ...record } = refund
    return isPassed
      ? send(refund_pay, { id, orderId, isExpressFee: 0, refundPayType: SAME_WAY }, 'POST')
      : send(refund_pay_refuse, { ...record, orderState: refundState, checkState: 0, refundFalseRes: whyNot }, 'POST')
  }
  const decision = {
    id,
    orderId,
    checkState: isPassed ? 1 : 0,
    refundType,
    ...(!isPassed && { refundFalseRes: whyNot }),
  }
  return review === 'request' ? send(refund_apply, decision, 'GET') : send(refund_goods, decision, 'PUT')
}
