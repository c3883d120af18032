import { ask, type DialogOptions } from '@/kit/dialogs'
import type { PaidKind } from './openPayments'

const recharge = ['上一笔充值', '充值']
const purchase = ['上一笔购买', '购买']
const order = ['该订单', '支付']
const words = { recharge, membership: purchase, order, programOrder: order, programMember: order }

/** Before somebody pays once more while nobody knows whether the payment before has come. */
export function mayPayAgain(kind: PaidKind): Promise<boolean> {
  const [matter, again] = words[kind]
  return ask({
    title: '提示',
    content: `${matter}的付款结果还在确认中。如果您已付款，请勿重复${again}。`,
    cancelText: '再等等',
    confirmText: `继续${again}`,
  })
}

/** What to ask before somebody cancels what may be paid. */
export const cancelDoubt: DialogOptions = {
  title: '提示',
  content: '该订单的付款结果还在确认中。如果您已付款，请勿取消，结果更新后可以申请退款。',
  cancelText: '再等等',
  confirmText: '仍要取消',
}
