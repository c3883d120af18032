import { msg } from '@/kit/notices'
import { openPayment } from '@/payment/openPayments'
import type { Payable } from '@/payment/usePayment'
import { memberResult, programWay, programResult } from '@/payment/waysToPay'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT } from '@/types/payment'
import { payerId } from '@/utils/miniProgram'

export const isMemberPayment = (payType?: string) => Number(payType) === MEMBER_PAYMENT

/** Payment of an order, recharge or membership in the companion mini program, unless it has already been paid. */
export function programPayment(id: Id, payType?: string): Payable {
  const kind = isMemberPayment(payType) ? 'programMember' : 'programOrder'
  const result = isMemberPayment(payType) ? memberResult : programResult
  return {
    kind,
    async pay(_, mark) {
      if (await result.now(id)) return 'paid'
      const openId = await payerId().catch(() => undefined)
      if (openId) return programWay(openId, payType)(id, mark)
      msg('支付失败')
      return 'none'
    },
    result,
    left: () => openPayment(kind, id),
  }
}
