import { showConfirm } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { getStorage } from '@/kit/storage'
import { openMiniProgram } from '@/payment/openMiniProgram'
import { getNextOpenPaymentId } from '@/payment/openPayments'
import { usePayment } from '@/payment/usePayment'
import { memberChecker, withoutIndicator } from '@/payment/paymentMethods'
import { membership_buy } from '@/types/endpoints'
import type { MemberPlan } from '@/types/userCentre'

/**
 * Memberships are paid in the companion mini program, which returns no result. When the user comes back, the page
 * requests the payment state from the server.
 */
export function usePurchase(onPurchased: () => void) {
  /** `status` tells the mini program that the payment is for a membership. */
  let purchase: { status: number; price: MemberPlan['price'] }
  const payment = usePayment(
    {
      kind: 'membership',
      async startPayment(id, setOpen) {
        if (!openMiniProgram(id, purchase.price, purchase.status)) return 'none'
        setOpen(true)
        return 'away'
      },
      checker: withoutIndicator(memberChecker),
      findOpenPaymentId: (previousId) => getNextOpenPaymentId('membership', previousId),
    },
    {
      onPaid() {
        msg('会员已开通')
        onPurchased()
      },
      // Disables the default toast: `PendingPaymentMessage` already shows the pending payment on this page.
      onUnknown: () => {},
    },
  )

  const buy = oneAtATime(async ({ id: strategyId, price }: MemberPlan) => {
    await payment.pay(async (question) => {
      if (question && !(await showConfirm(question))) return undefined
      const scene = getStorage('scene') || undefined
      const response = await callOrNotify('POST', membership_buy, { strategyId, scene })
      if (!response.ok || !response.data) return undefined
      purchase = { status: response.data.status, price }
      return response.data.id
    })
  })
  return { buy, isResultUnknown: payment.isResultUnknown }
}
