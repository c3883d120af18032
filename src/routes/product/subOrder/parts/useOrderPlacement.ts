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

/** Minimum time for which the submit button stays busy when an order is placed. */
const MINIMUM_BUSY_MS = 3000

/** Places the order once, at the total that the buyer has seen, and starts the payment. */
export function useOrderPlacement(checkout: Checkout) {
  const { isActive } = usePage()
  /**
   * Returns the total, the goods and the destination in a form that can be compared. Includes the quantities and the
   * text of the address, because they can change while the IDs stay the same.
   */
  function createSnapshot(totals: object = checkout.summary) {
    const { appraisal, delivery, pageList } = checkout
    const { isPickup, merchant, address } = delivery
    const recipient = [joinAddress(address?.address, address?.house), address?.name, address?.phone]
    return {
      totals: JSON.stringify([totals, appraisal.isAppraisal]),
      goods: pageList
        .map(({ id, skuId, quantity }) => `${id} ${skuId} ${quantity}`)
        .sort()
        .join(),
      destination: (isPickup ? [merchant?.id] : [address?.id, ...recipient]).join(' '),
    }
  }
  /** The order as the buyer saw it when they last tapped the submit button. */
  let displayedOrder = createSnapshot()
  /** Amount due and prescription flag at the time the order was placed. */
  let placedOrder = { amountDue: '', isRx: false }
  let minimumBusyTime: Promise<unknown> | undefined
  const { pendingPaymentId, isPaying, isResultUnknown, pay } = useOrderPayment(
    () => placedOrder,
    (id) => showUnpaidResult(id, placedOrder),
  )

  /**
   * Waits until the latest data has loaded. Returns false if that fails, or if the order has changed since the buyer
   * tapped the button: the buyer has to check the order and tap again.
   */
  async function ensureUnchanged(loadResult: Promise<FailureReason | undefined>): Promise<boolean> {
    const failureReason = await loadResult
    if (failureReason) {
      // For other reasons, the server's error message or the sign-in page has already been shown.
      if (failureReason === 'no-response' || failureReason === 'none') msg(NETWORK_ERROR)
      return false
    }
    const { totals, goods, destination } = createSnapshot()
    if (checkout.pageList.length === 0) return false
    if (totals !== displayedOrder.totals) return msg('订单金额有变化，请确认后再提交')
    if (goods !== displayedOrder.goods) return msg('订单商品有变化，请确认后再提交')
    if (destination !== displayedOrder.destination) return msg('收货信息有变化，请确认后再提交')
    return true
  }

  /**
   * Nothing is sent if the buyer has left the page. `buildRequest` is called after the order data has been reloaded.
   */
  async function placeIfUnchanged(buildRequest: () => OrderRequest | undefined) {
    if (!isActive.value || !(await ensureUnchanged(checkout.reload()))) return
    const request = buildRequest()
    if (!request || !isActive.value) return
    placedOrder = { amountDue: formatCents(checkout.summary.payMoney), isRx: checkout.purchase.hasPrescription }
    minimumBusyTime = new Promise((resolve) => setTimeout(resolve, MINIMUM_BUSY_MS))
    const response = await placeOrder(request)
    if (!response.ok) {
      // The buyer can try again at once.
      minimumBusyTime = undefined
      return void (await checkout.reload())
    }
    // The order exists but can't be paid here: the buyer has left the page, or the response contains no order ID.
    if (!isActive.value || response.data === undefined) return notifyOrderPlaced({ hasStartedPayment: false })
    const hasPaymentStarted = await pay(response.data)
    if (!hasPaymentStarted && isActive.value) showUnknownResult(response.data, placedOrder)
  }

  // Shows buyers who leave before the payment result is known where to find the order.
  onBeforeUnmount(() => {
    const isPaymentPending = pendingPaymentId.value !== undefined && !isResultUnknown.value
    if (isPaying.value || isPaymentPending) notifyOrderPlaced({ hasStartedPayment: true })
  })

  return {
    pendingPaymentId,
    pay,
    /**
     * Remembers the order as the buyer sees it when they tap the button. If a dash is displayed instead of the total,
     * they have to check the total and tap again.
     */
    rememberDisplayedOrder: () =>
      void (displayedOrder = createSnapshot({ ...checkout.summary, ...checkout.displayedTotals })),
    ensureUnchanged,
    placeIfUnchanged,
    waitForMinimumBusyTime: () => minimumBusyTime,
  }
}
