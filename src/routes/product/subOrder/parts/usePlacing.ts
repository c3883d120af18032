import { onBeforeUnmount } from 'vue'
import type { Missing } from '@/kit/answer'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { showUnpaid, showUnsure, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, tellPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { yuan } from '@/utils/money'
import { placeText } from '@/utils/texts'
import type { Checkout } from './useCheckout'

/** Minimum time in milliseconds for which the submit button stays busy when an order is placed. */
const PAUSE = 3000

/** Places the order once, at the total that the buyer has seen, and starts the payment. */
export function usePlacing(checkout: Checkout) {
  const { isFront } = usePage()
  /**
   * Snapshot of the total, the goods and the destination. Includes their contents, because records can change under the
   * same ID.
   */
  function shown(sums: object = checkout.summary) {
    const { appraisal, delivery, pageList } = checkout
    const { isPickup, merchant, address } = delivery
    const receiver = [placeText(address?.address, address?.house), address?.name, address?.phone]
    return {
      sum: JSON.stringify([sums, appraisal.isAppraisal]),
      goods: pageList
        .map(({ id, skuId, quantity }) => `${id} ${skuId} ${quantity}`)
        .sort()
        .join(),
      goal: (isPickup ? [merchant?.id] : [address?.id, ...receiver]).join(' '),
    }
  }
  let seen = shown()
  /** Amount due and prescription flag at the time the order was placed. Later choices don't affect them. */
  let placed = { owed: '', isRx: false }
  let pause: Promise<unknown> | undefined
  const { held, isPaying, isUnsure, pay } = useOrderPayment(
    () => placed,
    (id) => showUnpaid(id, placed),
  )

  /**
   * Whether the latest data has loaded and the order is unchanged since the buyer tapped the button. If it has changed,
   * they have to check it and tap again.
   */
  async function isSeen(asked: Promise<Missing | undefined>): Promise<boolean> {
    const missing = await asked
    // Refusals and the sign-in prompt have already been shown.
    if (missing) return (missing === 'no-answer' || missing === 'none') && msg(NETWORK_ERROR)
    const { sum, goods, goal } = shown()
    if (checkout.pageList.length === 0) return false
    if (sum !== seen.sum) return msg('订单金额有变化，请确认后再提交')
    if (goods !== seen.goods) return msg('订单商品有变化，请确认后再提交')
    return goal === seen.goal || msg('收货信息有变化，请确认后再提交')
  }

  /** `draft` returns the order request in its latest state. Nothing is sent if the buyer has left the page. */
  async function place(draft: () => OrderRequest | undefined) {
    if (!isFront.value || !(await isSeen(checkout.update()))) return
    const request = draft()
    if (!request || !isFront.value) return
    placed = { owed: yuan(checkout.summary.payMoney), isRx: checkout.purchase.hasPrescription }
    pause = new Promise((resolve) => setTimeout(resolve, PAUSE))
    const answer = await placeOrder(request)
    if (!answer.ok) {
      pause = undefined
      return void (await checkout.update())
    }
    if (!isFront.value || answer.data === undefined) return tellPlaced(false)
    const isBegun = await pay(answer.data)
    if (!isBegun && isFront.value) showUnsure(answer.data, placed)
  }

  // Tells buyers who leave before the payment result is known where to find the order.
  onBeforeUnmount(() => {
    const isOpen = held.value !== undefined && !isUnsure.value
    if (isPaying.value || isOpen) tellPlaced(true)
  })

  return {
    held,
    pay,
    /**
     * Remembers what the buyer sees when they tap the button. A total that is still shown as a dash doesn't count as
     * seen.
     */
    look: () => void (seen = shown({ ...checkout.summary, ...checkout.shown })),
    isSeen,
    place,
    rest: () => pause,
  }
}
