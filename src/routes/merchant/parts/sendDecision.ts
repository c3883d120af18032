import { call } from '@/kit/http'
import { hasEndedWithoutRefund } from '@/orders/orderPhases'
import { sendForm } from '@/sending/sendForm'
import type { Endpoint } from '@/types/endpoint'
import { refund_apply, refund_goods, refund_pay, refund_pay_refuse, store_refund_detail } from '@/types/endpoints'
import { RefundState } from '@/types/refund'
import type { StoreRefundDetail } from '@/types/sales'
import type { DecisionStep } from './refundDecisions'

const TO_ORIGINAL_PAYMENT_METHOD = 1

/**
 * Submits a decision on an after-sales request. Money must be refunded only once: after a dropped response, the state
 * of the after-sales request shows whether the decision has arrived.
 */
export async function sendDecision(
  refund: StoreRefundDetail,
  step: DecisionStep,
  isApproved: boolean,
  rejectionReason: string,
) {
  const { id, orderId, refundState, refundType } = refund
  /**
   * Returns false if this decision hasn't arrived: the after-sales request is still undecided or was cancelled, or a
   * colleague has decided otherwise.
   */
  async function findDecision(): Promise<StoreRefundDetail | false | undefined> {
    const response = await call('GET', store_refund_detail, { id })
    if (!response.ok || !response.data) return undefined
    const { refundState: state } = response.data
    if (state === refundState || state === RefundState.cancelled) return false
    const isApprovedOnServer = !hasEndedWithoutRefund(state)
    return isApprovedOnServer === isApproved ? response.data : false
  }
  const key = `${id} ${refundState}`
  const send = async <Sent extends object>(path: Endpoint<null, Sent>, fields: Sent, method: 'GET' | 'POST' | 'PUT') =>
    (await sendForm(path, fields, { key, findOnServer: findDecision, method })).ok

  if (step === 'payment') {
    // A refusal contains the whole after-sales request, except for the return shipment.
    const { express: _express, ...refundFields } = refund
    return isApproved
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
    checkState: isApproved ? 1 : 0,
    refundType,
    ...(!isApproved && { refundFalseRes: rejectionReason }),
  }
  return step === 'request' ? send(refund_apply, decisionFields, 'GET') : send(refund_goods, decisionFields, 'PUT')
}
