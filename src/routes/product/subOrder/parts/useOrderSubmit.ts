import { useAcceptance } from '@/forms/acceptance'
import { showConfirm } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { useSubmit } from '@/sending/submit'
import type { OrderRequest } from '@/types/checkout'
import { DeliveryMode } from '@/types/shop'
import { config } from '@/utils/config'
import { fetchDistanceInMetres } from './distance'
import { isComplete, findOrderProblem, buildDraft } from './orderRequest'
import { closedNotice } from './storeHours'
import type { Checkout } from './useCheckout'
import { useOrderPlacement } from './useOrderPlacement'

const TOO_FAR_MESSAGE = '您的及时达订单超过了配送服务范围'

function tradingRules(): string {
  const { official_rules = '', personal_rules = '', authentication_service = '', defects_service = '' } = config()
  return [official_rules, personal_rules, authentication_service, defects_service].join('')
}

/** Steps from the tap on the submit button to the paid order. */
export function useOrderSubmit(checkout: Checkout) {
  const { delivery, appraisal, balances } = checkout
  const { pendingPaymentId, pay, rememberDisplayedOrder, ensureUnchanged, placeIfUnchanged, waitForMinimumBusyTime } =
    useOrderPlacement(checkout)
  const rules = useAcceptance('isAgreeXz', tradingRules)

  /** Offers mail or pickup if the address is outside the range of same-city delivery. */
  async function offerOtherDeliveryMode() {
    const confirmTooFar = (question: string) =>
      showConfirm({ title: '', content: TOO_FAR_MESSAGE + question, confirmText: '同意' })
    if (delivery.possibleModes.includes(DeliveryMode.mail)) {
      if (!(await confirmTooFar('，是否同意转为邮寄发货？'))) return
      delivery.isOutOfRange = true
      await createOrder()
    } else if (delivery.possibleModes.includes(DeliveryMode.pickup)) {
      if (await confirmTooFar('，是否同意转为自提？')) checkout.selZiti(DeliveryMode.pickup)
    } else await confirmTooFar('！暂不提供服务')
  }

  /** Returns the order request. If something is missing, shows a message and returns undefined. */
  function buildCompleteRequest(): OrderRequest | undefined {
    const draft = buildDraft(checkout)
    const { isOverseas } = checkout.purchase
    const problem = findOrderProblem(draft, { isOverseas, pointsBalance: checkout.pointsBalance.data })
    if (!problem && isComplete(draft)) return draft
    msg(problem)
    return undefined
  }

  async function createOrder() {
    const { merchant, address, mode, isPickup } = delivery
    // The missing details may have been added on another device.
    if (!buildCompleteRequest()) return void checkout.reload()

    if (mode === DeliveryMode.sameCity) {
      if (!address?.lat || !address.lng) return void msg('收货地址未解析，请重新选择收货地址')
      const metres = await fetchDistanceInMetres(address, merchant)
      if (metres === undefined) return
      if (metres / 1000 > Number(merchant?.distance)) return offerOtherDeliveryMode()
    }
    const notice = mode === DeliveryMode.mail ? undefined : closedNotice(merchant?.businessTime, isPickup)
    if (notice && !(await showConfirm({ title: '', content: notice, confirmText: '同意', cancelText: '不同意' })))
      return
    await placeIfUnchanged(buildCompleteRequest)
  }

  async function payOrCreateOrder() {
    if (pendingPaymentId.value !== undefined) return void (await pay(pendingPaymentId.value))
    if (appraisal.isAuth && !appraisal.isAppraisal) return void msg('请选择所需要的鉴定服务')
    if (!(await rules.ensureAccepted())) return
    if (!(await ensureUnchanged(checkout.ensureLoaded()))) return
    const paysFromWallet = balances.payingBalance === 'wallet'
    if (paysFromWallet && !(await showConfirm({ content: '确认是否使用余额支付' }))) return
    await createOrder()
  }

  const submit = useSubmit(async () => {
    rememberDisplayedOrder()
    await payOrCreateOrder()
    await waitForMinimumBusyTime()
  })

  return { submit, rules, pendingPaymentId }
}
