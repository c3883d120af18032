import { ask } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { showPaid, showUnpaid, useOrderPayment } from '@/orders/orderPayment'
import type { OrderRequest } from '@/types/checkout'
import { order_create } from '@/types/endpoints'
import { DeliveryMode } from '@/types/shop'
import { yuan } from '@/utils/money'
import { throttle } from '@/utils/util'
import { metresTo } from './distance'
import { isWhole, obstacle, orderRequest } from './request'
import { closedNotice } from './storeHours'
import type { Checkout } from './useCheckout'
import { useTradingRules } from './useTradingRules'

const TOO_FAR = '您的及时达订单超过了配送服务范围'

/** The way from the tap on the button to a paid order. */
export function useSubmit(checkout: Checkout) {
  const { isFront } = usePage()
  const { delivery, appraisal, balances } = checkout
  const rules = useTradingRules(() => checkout.about)
  /** What was to be paid when the order was placed. Later choices don't change it any more. */
  let owed = ''
  const payment = useOrderPayment((isSuccess, id) => (isSuccess ? showPaid() : showUnpaid(id, owed)))

  /** Places the order once: when it is there already, it is paid again. Who has left the page has given it up. */
  async function place(request: OrderRequest) {
    if (!isFront.value) return
    if (payment.held.value !== undefined) return payment.pay(payment.held.value)
    owed = yuan(checkout.summary.payMoney)
    const answer = await callAloud('POST', order_create, request)
    if (!answer.ok || answer.data === undefined) return
    if (isFront.value) await payment.pay(answer.data)
    else payment.held.value = answer.data
  }

  /** The goods can't be brought so far, but may be sent or picked up. */
  async function offerOtherWay() {
    const agrees = (question: string) => ask({ content: TOO_FAR + question, confirmText: '同意' })
    if (delivery.ways.includes(DeliveryMode.mail)) {
      if (!(await agrees('，是否同意转为邮寄发货？'))) return
      delivery.isFar = true
      await createOrder()
    } else if (!delivery.ways.includes(DeliveryMode.pickup)) await agrees('！暂不提供服务')
    else if (await agrees('，是否同意转为自提？')) checkout.selZiti(DeliveryMode.pickup)
  }

  async function createOrder() {
    const { merchant, address, mode, isPickup } = delivery
    const request = orderRequest(checkout)
    const why = obstacle(request, checkout.purchase.isOverseas, checkout.points.data)
    if (why || !isWhole(request)) return void msg(why)

    if (mode === DeliveryMode.sameCity) {
      if (!address?.lat || !address.lng) return void msg('收货地址未解析，请重新选择收货地址')
      const metres = await metresTo(address, merchant)
      if (metres === undefined) return
      if (metres / 1000 > Number(merchant?.distance)) return offerOtherWay()
    }
    const notice = mode === DeliveryMode.mail ? undefined : closedNotice(merchant?.businessTime, isPickup)
    if (notice && !(await ask({ content: notice, confirmText: '同意', cancelText: '不同意' }))) return
    await place(request)
  }

  async function submit() {
    if (appraisal.isAuth && !appraisal.isAppraisal) return void msg('请选择所需要的鉴定服务')
    if (!(await rules.areAccepted())) return
    // Before the balance: what arrives meanwhile must not pay the order unasked. An order that is placed already has its amounts.
    if (payment.held.value === undefined && !(await checkout.isReckoned())) return
    const asksBalance = balances.used === 'wallet'
    if (asksBalance && !(await ask({ title: '提示', content: '确认是否使用余额支付', confirmText: '确定' }))) return
    await createOrder()
  }

  // A second tap soon after the first is none. On a slow line it may come later, while the first is still on its way.
  return { tab: throttle(oneAtATime(submit), 3000), rules, held: payment.held }
}
