import { useAcceptance } from '@/forms/acceptance'
import { showConfirm } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { useSubmit } from '@/sending/submit'
import type { OrderRequest } from '@/types/checkout'
import { DeliveryMode } from '@/types/shop'
import { config } from '@/utils/config'
import { metresTo } from './distance'
import { isComplete, orderProblem, orderRequest } from './request'
import { closedNotice } from './storeHours'
import type { Checkout } from './useCheckout'
import { usePlacing } from './usePlacing'

const TOO_FAR = '您的及时达订单超过了配送服务范围'

function tradingRules(): string {
  const { official_rules = '', personal_rules = '', authentication_service = '', defects_service = '' } = config()
  return [official_rules, personal_rules, authentication_service, defects_service].join('')
}

/** Steps from the tap on the submit button to the paid order. */
export function useOrdering(checkout: Checkout) {
  const { delivery, appraisal, balances } = checkout
  const { openPaymentId, pay, rememberShown, isUnchanged, placeIfUnchanged, waitForPause } = usePlacing(checkout)
  const rules = useAcceptance('isAgreeXz', tradingRules)

  /** Offers mail or pickup if the address is outside the range of same-city delivery. */
  async function offerOtherMode() {
    const confirms = (question: string) => showConfirm({ title: '', content: TOO_FAR + question, confirmText: '同意' })
    if (delivery.ways.includes(DeliveryMode.mail)) {
      if (!(await confirms('，是否同意转为邮寄发货？'))) return
      delivery.isOutOfRange = true
      await createOrder()
    } else if (!delivery.ways.includes(DeliveryMode.pickup)) await confirms('！暂不提供服务')
    else if (await confirms('，是否同意转为自提？')) checkout.selZiti(DeliveryMode.pickup)
  }

  /** Returns undefined after an error message if something is missing. */
  function completeRequest(): OrderRequest | undefined {
    const request = orderRequest(checkout)
    const problem = orderProblem(request, checkout.purchase.isOverseas, checkout.points.data)
    return problem || !isComplete(request) ? void msg(problem) : request
  }

  async function createOrder() {
    const { merchant, address, mode, isPickup } = delivery
    // The missing details may have been added on another device.
    if (!completeRequest()) return void checkout.update()

    if (mode === DeliveryMode.sameCity) {
      if (!address?.lat || !address.lng) return void msg('收货地址未解析，请重新选择收货地址')
      const metres = await metresTo(address, merchant)
      if (metres === undefined) return
      if (metres / 1000 > Number(merchant?.distance)) return offerOtherMode()
    }
    const notice = mode === DeliveryMode.mail ? undefined : closedNotice(merchant?.businessTime, isPickup)
    if (notice && !(await showConfirm({ title: '', content: notice, confirmText: '同意', cancelText: '不同意' })))
      return
    await placeIfUnchanged(completeRequest)
  }

  async function order() {
    if (openPaymentId.value !== undefined) return void (await pay(openPaymentId.value))
    if (appraisal.isAuth && !appraisal.isAppraisal) return void msg('请选择所需要的鉴定服务')
    if (!(await rules.ensureAccepted())) return
    if (!(await isUnchanged(checkout.settle()))) return
    const asksBalance = balances.used === 'wallet'
    if (asksBalance && !(await showConfirm({ content: '确认是否使用余额支付' }))) return
    await createOrder()
  }

  const submit = useSubmit(async () => {
    rememberShown()
    await order()
    await waitForPause()
  })

  return { submit, rules, openPaymentId }
}
