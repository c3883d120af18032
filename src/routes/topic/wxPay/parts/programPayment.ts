import { msg } from '@/kit/notices'
import type { Id } from '@/types/account'
import { member_check, order_check_v2 } from '@/types/endpoints'
import { MEMBER_PAYMENT } from '@/types/payment'
import { payerId } from '@/utils/miniProgram'
import { appOrderSuccess, payAppOrder, rechargeSuccess } from '@/utils/payment'
import { isPaidNow } from '@/utils/paymentChecks'
import type { Payable } from '@/utils/usePayment'

export const isMemberPayment = (payType?: string) => Number(payType) === MEMBER_PAYMENT

/** An order, a recharge or a membership, paid in the companion mini program. What is paid already isn't paid again. */
export function programPayment(id: Id, payType?: string): Payable {
  const forMember = isMemberPayment(payType)
  const isPaid = () => (forMember ? isPaidNow(member_check, { logsId: id }) : isPaidNow(order_check_v2, { id }))
  return {
    async pay(_, onResult) {
      if (await isPaid()) {
        onResult(true)
        return false
      }
      const openId = await payerId().catch(() => undefined)
      return openId ? payAppOrder(id, openId, payType, onResult) : msg('支付失败')
    },
    check: forMember ? rechargeSuccess : appOrderSuccess,
    keptAs: `program ${id}`,
  }
}
