import { ask } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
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
 * A membership is paid in the companion mini program, which reports nothing back: when the user returns, the page asks
 * whether it has been paid.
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
      // The page itself says so.
      unsure: () => {},
    },
  )

  const buy = oneAtATime(async ({ id: strategyId, price }: MemberPlan) => {
    await payment.pay(async (doubt) => {
      if (doubt && !(await ask(doubt))) return undefined
      const scene = getStorage('scene') || undefined
      const record = await callAloud('POST', membership_buy, { strategyId, scene })
      if (!record.ok || !record.data) return undefined
      bill = { status: record.data.status, price }
      return record.data.id
    })
  })
  return { buy, isUnsure: payment.isUnsure }
}
