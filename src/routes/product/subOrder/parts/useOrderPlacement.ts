import { onBeforeUnmount } from 'vue'
import type { FailureReason } from '@/kit/resource'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { showUnpaidResult, showUnknownResult, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, notifyOrderPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { formatCents } from '@/utils/money'
import { joinAddress } from '@/utils/texts'
import type { Checkout } from './useCheckout'

/** Minimum time in milliseconds for which the submit button stays busy when an order is placed. */
const MINIMUM_BUSY_MS = 3000

/** Places the order once, at the total that the buyer has seen, and starts the payment. */
export function useOrderPlacement(checkout: Checkout) {
  const { isActive } = usePage()
  /**
   * Snapshot of the total, the goods and the destination. Contains quantities and the text of the address too, because
   * they can change while the IDs stay the same.
   */
  function snapshot(totals: object = checkout.summary) {
    const { appraisal, delivery, pageList } = checkout
    const { isPickup, merchant, address } = delivery
    const receiver = [joinAddress(address?.address, address?.house), address?.name, address?.phone]
    return {
      totals: JSON.stringify([totals, appraisal.type]),
      goods: pageList
        .map(({ id, skuId, quantity }) => `${id} ${skuId} ${quantity}`)
        .sort()
        .join(),
      destination: (isPickup ? [merchant?.id] : [address?.id, ...receiver]).join(' '),
    }
  }
  let seenOrder = snapshot()
  /** Amount due and prescription flag at the time the order was placed. Later choices don't affect them. */
  let placedOrder = { amountDue: '', isRx: false }
  let minimumBusyTime: Promise<unknown> | undefined
  const { openPaymentId, isPaying, isResultUnknown, pay } = useOrderPayment(
    () => placedOrder,
    (id) => showUnpaidResult(id, placedOrder),
  )

  /**
   * Waits for the latest data. Returns false after a message if it couldn't be loaded, or if the order has changed
   * since the buyer tapped the button: they then have to check it and tap again.
   */
  async function ensureUnchanged(loading: Promise<FailureReason | undefined>): Promise<boolean> {
    const failureReason = await loading
    // The server's error message or the sign-in page has already been shown.
    if (failureReason) return (failureReason === 'no-response' || failureReason === 'none') && msg(NETWORK_ERROR)
    const { totals, goods, destination } = snapshot()
    if (checkout.pageList.length === 0) return false
    if (totals !== seenOrder.totals) return msg('订单金额有变化，请确认后再提交')
    if (goods !== seenOrder.goods) return msg('订单商品有变化，请确认后再提交')
    return destination === seenOrder.destination || msg('收货信息有变化，请确认后再提交')
  }

  /** `buildRequest` returns the order request in its latest state. Nothing is sent if the buyer has left the page. */
  async function placeIfUnchanged(buildRequest: () => OrderRequest | undefined) {
    if (!isActive.value || !(await ensureUnchanged(checkout.update()))) return
    const request = buildRequest()
    if (!request || !isActive.value) return
    placedOrder = { amountDue: formatCents(checkout.summary.payMoney), isRx: checkout.purchase.hasPrescription }
    minimumBusyTime = new Promise((resolve) => setTimeout(resolve, MINIMUM_BUSY_MS))
    const response = await placeOrder(request)
    if (!response.ok) {
      minimumBusyTime = undefined
      return void (await checkout.update())
    }
    if (!isActive.value || response.data === undefined) return notifyOrderPlaced(false)
    const hasPaymentStarted = await pay(response.data)
    if (!hasPaymentStarted && isActive.value) showUnknownResult(response.data, placedOrder)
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
    rememberDisplayedOrder: () => void (seenOrder = snapshot({ ...checkout.summary, ...checkout.displayedTotals })),
    ensureUnchanged,
    placeIfUnchanged,
    waitForMinimumBusyTime: () => minimumBusyTime,
  }
}
