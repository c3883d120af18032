import { ask } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { getStorage } from '@/kit/storage'
import { openMiniProgram } from '@/payment/openMiniProgram'
import { nextOpen } from '@/payment/openPayments'
import { usePayment } from '@/payment/usePayment'
import { memberResult, quietly } from '@/payment/waysToPay'
import { membership_buy } from '@/types/endpoints'
import type { MemberPlan } from '@/types/userCentre'

/**
 * Memberships are paid in the companion mini program, which returns no result. When the user comes back, the page asks
 * the server whether the payment has arrived.
 */
export function usePurchase(paid: () => void) {
  let bill: { status: number; price: MemberPlan['price'] }
  const payment = usePayment(
    {
      kind: 'membership',
      async pay(id, mark) {
        if (!openMiniProgram(id, bill.price, bill.status)) return 'none'
        mark(true)
        return 'away'
      },
      result: quietly(memberResult),
      left: (after) => nextOpen('membership', after),
    },
    {
      paid() {
        msg('会员已开通')
        paid()
      },
      // Disables the default toast: `OpenPayment` already shows the pending payment on this page.
      unsure: () => {},
    },
  )

  const buy = oneAtATime(async ({ id: strategyId, price }: MemberPlan) => {
    await payment.pay(async (doubt) => {
      if (doubt && !(await ask(doubt))) return undefined
      const scene = getStorage('scene') || undefined
      const record = await callOrNotify('POST', membership_buy, { strategyId, scene })
      if (!record.ok || !record.data) return undefined
      bill = { status: record.data.status, price }
      return record.data.id
    })
  })
  return { buy, isUnsure: payment.isUnsure }
}
