/** Confirmation dialogs for paying again and for cancelling while the result of an earlier payment isn't known. */
import type { DialogOptions } from '@/kit/dialogs'
import type { PaymentKind } from './openPayments'

const RECHARGE = { subject: '有一笔充值', action: '充值' }
const PURCHASE = { subject: '有一笔购买', action: '购买' }
const ORDER = { subject: '该订单', action: '支付' }
const wordsByKind = {
  recharge: RECHARGE,
  membership: PURCHASE,
  order: ORDER,
  programOrder: ORDER,
  programMember: ORDER,
}

export function payAgainQuestion(kind: PaymentKind): DialogOptions {
  const { subject, action } = wordsByKind[kind]
  return {
    content: `${subject}的付款结果还在确认中。如果您已付款，请勿重复${action}。`,
    cancelText: '再等等',
    confirmText: `继续${action}`,
  }
}
export const cancelQuestion: DialogOptions = {
  content: '该订单的付款结果还在确认中。如果您已付款，请勿取消，结果更新后可以申请退款。',
  cancelText: '再等等',
  confirmText: '仍要取消',
}
