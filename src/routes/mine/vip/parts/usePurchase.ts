import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { getStorage } from '@/kit/storage'
import { membership_buy } from '@/types/endpoints'
import type { MemberPlan } from '@/types/userCentre'
import { openMiniProgram, rechargeSuccess } from '@/utils/payment'
import { usePayment } from '@/utils/usePayment'
import { mayPayAgain } from '@/wallet/mayPayAgain'

/**
 * A membership is paid in the companion mini program, which reports nothing back: when the user returns, the page asks
 * whether it has been paid.
 */
export function usePurchase(paid: () => void) {
  let bill: { status: number; price: MemberPlan['price'] }
  const payment = usePayment(
    {
      pay: async (id) => openMiniProgram(id, bill.price, bill.status),
      check: (id, onResult) => rechargeSuccess(id, onResult, true),
      keptAs: 'membership',
    },
    {
      paid() {
        msg('会员已开通')
        paid()
      },
      // The page itself says so.
      unsure: () => {},
    },
  )

  const buy = oneAtATime(async ({ id: strategyId, price }: MemberPlan) => {
    if (!(await mayPayAgain(payment.isUnsure.value, '购买'))) return
    const scene = getStorage('scene') || undefined
    const record = await callAloud('POST', membership_buy, { strategyId, scene })
    if (!record.ok || !record.data) return
    bill = { status: record.data.status, price }
    await payment.pay(record.data.id)
  })
  return { buy, isUnsure: payment.isUnsure }
}
