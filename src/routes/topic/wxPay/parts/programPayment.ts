import { msg } from '@/kit/toasts'
import { getLatestOpenPaymentId } from '@/payment/openPayments'
import type { Payable } from '@/payment/usePayment'
import { memberChecker, createProgramMethod, programChecker } from '@/payment/paymentMethods'
import type { Id } from '@/types/account'
import { MEMBER_PAYMENT_STATUS } from '@/types/payment'
import { fetchOpenId } from '@/utils/miniProgram'

/** Whether the payment is for a membership or a wallet recharge. */
export const isMemberPayment = (payType?: string) => Number(payType) === MEMBER_PAYMENT_STATUS

/** Payment of an order, recharge or membership in the companion mini program, unless it has already been paid. */
export function programPayment(id: Id, payType?: string): Payable {
  const kind = isMemberPayment(payType) ? 'programMember' : 'programOrder'
  const checker = isMemberPayment(payType) ? memberChecker : programChecker
  return {
    kind,
    async startPayment(_, setOpen) {
      if (await checker.checkOnce(id)) return 'paid'
      const openId = await fetchOpenId().catch(() => undefined)
      if (openId) return createProgramMethod(openId, payType)(id, setOpen)
      msg('支付失败')
      return 'none'
    },
    checker,
    findOpenPaymentId: () => getLatestOpenPaymentId(kind, id),
  }
}
