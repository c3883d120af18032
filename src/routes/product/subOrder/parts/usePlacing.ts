import { onBeforeUnmount } from 'vue'
import type { FailureReason } from '@/kit/resource'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { showUnpaidResult, showUnknownResult, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, notifyOrderPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { yuan } from '@/utils/money'
import { joinAddress } from '@/utils/texts'
import type { Checkout } from './useCheckout'

/** Minimum time in milliseconds for which the submit button stays busy when an order is placed. */
const MINIMUM_BUSY_TIME = 3000

/** Places the order once, at the total that the buyer has seen, and starts the payment. */
export function usePlacing(checkout: Checkout) {
  const { isActive } = usePage()
  /**
   * Snapshot of the total, the goods and the destination. Includes their contents, because records can change under the
   * same ID.
   */
  function snapshot(sums: object = checkout.summary) {
    const { appraisal, delivery, pageList } = checkout
    const { isPickup, merchant, address } = delivery
    const receiver = [joinAddress(address?.address, address?.house), address?.name, address?.phone]
    return {
      sum: JSON.stringify([sums, appraisal.isAppraisal]),
      goods: pageList
        .map(({ id, skuId, quantity }) => `${id} ${skuId} ${quantity}`)
        .sort()
        .join(),
      destination: (isPickup ? [merchant?.id] : [address?.id, ...receiver]).join(' '),
    }
  }
  let seenOrder = snapshot()
  /** Amount due and prescription flag at the time the order was placed. Later choices don't affect them. */
  let placed = { amountDue: '', isRx: false }
  let pause: Promise<unknown> | undefined
  const { openPaymentId, isPaying, isResultUnknown, pay } = useOrderPayment(
    () => placed,
    (id) => showUnpaidResult(id, placed),
  )

  /**
   * Whether the latest data has loaded and the order is unchanged since the buyer tapped the button. If it has changed,
   * they have to check it and tap again.
   */
  async function isUnchanged(loading: Promise<FailureReason | undefined>): Promise<boolean> {
    const failureReason = await loading
    // Refusals and the sign-in prompt have already been shown.
    if (failureReason) return (failureReason === 'no-response' || failureReason === 'none') && msg(NETWORK_ERROR)
    const { sum, goods, destination } = snapshot()
    if (checkout.pageList.length === 0) return false
    if (sum !== seenOrder.sum) return msg('订单金额有变化，请确认后再提交')
    if (goods !== seenOrder.goods) return msg('订单商品有变化，请确认后再提交')
    return destination === seenOrder.destination || msg('收货信息有变化，请确认后再提交')
  }

  /** `draft` returns the order request in its latest state. Nothing is sent if the buyer has left the page. */
  async function placeIfUnchanged(draft: () => OrderRequest | undefined) {
    if (!isActive.value || !(await isUnchanged(checkout.update()))) return
    const request = draft()
    if (!request || !isActive.value) return
    placed = { amountDue: yuan(checkout.summary.payMoney), isRx: checkout.purchase.hasPrescription }
    pause = new Promise((resolve) => setTimeout(resolve, MINIMUM_BUSY_TIME))
    const answer = await placeOrder(request)
    if (!answer.ok) {
      pause = undefined
      return void (await checkout.update())
    }
    if (!isActive.value || answer.data === undefined) return notifyOrderPlaced(false)
    const hasPaymentStarted = await pay(answer.data)
    if (!hasPaymentStarted && isActive.value) showUnknownResult(answer.data, placed)
  }

  // Tells buyers who leave before the payment result is known where to find the order.
  onBeforeUnmount(() => {
    const isOpen = openPaymentId.value !== undefined && !isResultUnknown.value
    if (isPaying.value || isOpen) notifyOrderPlaced(true)
  })

  return {
    openPaymentId,
    pay,
    /**
     * Remembers what the buyer sees when they tap the button. A total that is still shown as a dash doesn't count as
     * seen.
     */
    rememberShown: () => void (seenOrder = snapshot({ ...checkout.summary, ...checkout.shown })),
    isUnchanged,
    placeIfUnchanged,
    waitForPause: () => pause,
  }
}
