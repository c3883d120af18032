import { onBeforeUnmount } from 'vue'
import type { Missing } from '@/kit/answer'
import { BAD_LINE, msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { showUnpaid, showUnsure, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, tellPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { yuan } from '@/utils/money'
import { placeText } from '@/utils/texts'
import type { Checkout } from './useCheckout'

/** After an order was placed the button rests for so long. */
const PAUSE = 3000

/** From a complete request to a paid order: it is placed once, at the amount that the buyer has seen. */
export function usePlacing(checkout: Checkout) {
  const { isFront } = usePage()
  /** What the page says of the sum, of the goods, and of where they go: each may have been changed under its number. */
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
  /** What was to be paid when the order was placed, and for what. Later choices don't change it any more. */
  let placed = { owed: '', isRx: false }
  let pause: Promise<unknown> | undefined
  const { held, isPaying, isUnsure, pay } = useOrderPayment(
    () => placed,
    (id) => showUnpaid(id, placed),
  )

  /** Whether the order is still the one at which the buyer has tapped; otherwise they look at it, and tap again. */
  async function isSeen(asked: Promise<Missing | undefined>): Promise<boolean> {
    const missing = await asked
    // A refusal, and that somebody has to sign in, have been said already.
    if (missing) return (missing === 'no-answer' || missing === 'none') && msg(BAD_LINE)
    const { sum, goods, goal } = shown()
    if (checkout.pageList.length === 0) return false
    if (sum !== seen.sum) return msg('订单金额有变化，请确认后再提交')
    if (goods !== seen.goods) return msg('订单商品有变化，请确认后再提交')
    return goal === seen.goal || msg('收货信息有变化，请确认后再提交')
  }

  /** `draft` gives the order as it is by then. Who has left the page has given it up. */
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

  // Who goes back before the result of the payment learns where the order is.
  onBeforeUnmount(() => {
    const isOpen = held.value !== undefined && !isUnsure.value
    if (isPaying.value || isOpen) tellPlaced(true)
  })

  return {
    held,
    pay,
    /** Keeps in mind what the buyer sees as they tap: a sum that is still a dash is none that they have seen. */
    look: () => void (seen = shown({ ...checkout.summary, ...checkout.shown })),
    isSeen,
    place,
    rest: () => pause,
  }
}
