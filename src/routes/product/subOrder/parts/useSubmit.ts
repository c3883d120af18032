import { onBeforeUnmount } from 'vue'
import { ask } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { showUnsure, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, tellPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { DeliveryMode } from '@/types/shop'
import { yuan } from '@/utils/money'
import { metresTo } from './distance'
import { isWhole, obstacle, orderRequest } from './request'
import { closedNotice } from './storeHours'
import type { Checkout } from './useCheckout'
import { useTradingRules } from './useTradingRules'

const TOO_FAR = '您的及时达订单超过了配送服务范围'
/** After an order was sent the button rests for so long. */
const PAUSE = 3000

/** The way from the tap on the button to a paid order. */
export function useSubmit(checkout: Checkout) {
  const { isFront } = usePage()
  const { delivery, appraisal, balances } = checkout
  const rules = useTradingRules(() => checkout.about)
  /** What is to be paid, and how much of it from a balance. */
  const amounts = () => [checkout.summary.payMoney, checkout.summary.fromBalance].join()
  /** What the buyer saw of that when they tapped. */
  let seen = ''
  /** What was to be paid when the order was placed. Later choices don't change it any more. */
  let owed = ''
  const { held, isPaying, isUnsure, pay } = useOrderPayment(() => owed)
  let pause: Promise<unknown> | undefined

  /** Nothing is sent at an amount that the buyer has not seen: the page stops at the new one. */
  const isSeen = () => amounts() === seen || msg('订单金额有变化，请确认后再提交')

  /** Places the order once: when it is there already, it is paid again. Who has left the page has given it up. */
  async function place(request: OrderRequest) {
    if (!isFront.value) return
    if (held.value !== undefined) return void (await pay(held.value))
    if (!isSeen()) return
    owed = yuan(checkout.summary.payMoney)
    const rest = new Promise((resolve) => setTimeout(resolve, PAUSE))
    const answer = await placeOrder(request)
    if (!answer.ok) return checkout.doubt()
    if (!isFront.value || answer.data === undefined) return tellPlaced(false)
    pause = rest
    const isBegun = await pay(answer.data)
    if (!isBegun && isFront.value) showUnsure(answer.data, owed)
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
    if (held.value === undefined && !((await checkout.isReckoned()) && isSeen())) return
    const asksBalance = balances.used === 'wallet'
    if (asksBalance && !(await ask({ title: '提示', content: '确认是否使用余额支付', confirmText: '确定' }))) return
    await createOrder()
  }

  const tab = oneAtATime(async () => {
    seen = amounts()
    await submit()
    await pause
  })

  // Who goes back before the result of the payment learns where the order is.
  onBeforeUnmount(() => void ((isPaying.value || (held.value !== undefined && !isUnsure.value)) && tellPlaced(true)))

  return { tab, rules, held }
}
