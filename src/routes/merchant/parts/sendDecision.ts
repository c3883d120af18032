import { call } from '@/kit/http'
import { hasEndedWithoutRefund } from '@/orders/orderPhases'
import { sendForm } from '@/sending/sendForm'
import type { Endpoint } from '@/types/endpoint'
import { refund_apply, refund_goods, refund_pay, refund_pay_refuse, store_refund_detail } from '@/types/endpoints'
import { RefundState } from '@/types/refund'
import type { StoreRefundDetail } from '@/types/sales'
import type { DecisionStep } from './refundTexts'

/** Refund to the original payment method, which is the only option. */
const TO_ORIGINAL_PAYMENT_METHOD = 1

/**
 * Submits a decision on an after-sales request. Money must be refunded only once, so after a dropped response the state
 * of the request shows whether the decision has arrived. A colleague may have decided otherwise, or the buyer may have
 * cancelled the request.
 */
export async function sendDecision(
  refund: StoreRefundDetail,
  step: DecisionStep,
  isPassed: boolean,
  rejectionReason: string,
) {
  const { id, orderId, refundState, refundType } = refund
  async function findDecision(): Promise<StoreRefundDetail | false | undefined> {
    const response = await call('GET', store_refund_detail, { id })
    if (!response.ok || !response.data) return undefined
    const { refundState: state } = response.data
    const isDecided = state !== refundState && state !== RefundState.cancelled
    return isDecided && hasEndedWithoutRefund(state) === !isPassed && response.data
  }
  const key = `${id} ${refundState}`
  const send = async <Sent extends object>(path: Endpoint<null, Sent>, fields: Sent, method: 'GET' | 'POST' | 'PUT') =>
    (await sendForm(path, fields, { key, findOnServer: findDecision, method })).ok

  if (step === 'payment') {
    const { express: _express, ...refundFields } = refund
    return isPassed
      ? send(refund_pay, { id, orderId, isExpressFee: 0, refundPayType: TO_ORIGINAL_PAYMENT_METHOD }, 'POST')
      : send(
          refund_pay_refuse,
          { ...refundFields, orderState: refundState, checkState: 0, refundFalseRes: rejectionReason },
          'POST',
        )
  }
  const decisionFields = {
    id,
    orderId,
    checkState: isPassed ? 1 : 0,
    refundType,
    ...(!isPassed && { refundFalseRes: rejectionReason }),
  }
  return step === 'request' ? send(refund_apply, decisionFields, 'GET') : send(refund_goods, decisionFields, 'PUT')
}
