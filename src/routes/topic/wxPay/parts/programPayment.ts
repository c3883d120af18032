import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import type { Id } from '@/types/account'
import { member_check, order_check_v2 } from '@/types/endpoints'
import { MEMBER_PAYMENT } from '@/types/payment'
import { payerId } from '@/utils/miniProgram'
import { appOrderSuccess, payAppOrder, rechargeSuccess } from '@/utils/payment'
import type { Payable } from '@/utils/usePayment'

export const isMemberPayment = (payType?: string) => Number(payType) === MEMBER_PAYMENT

/** An order, a recharge or a membership, paid in the companion mini program. What is paid already isn't paid again. */
export function programPayment(id: Id, payType?: string): Payable {
  const forMember = isMemberPayment(payType)
  async function isPaid() {
    const answer = await (forMember ? call('POST', member_check, { logsId: id }) : call('POST', order_check_v2, { id }))
    return answer.ok && answer.data?.isSuccess === true
  }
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
