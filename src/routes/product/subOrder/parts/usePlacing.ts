import { onBeforeUnmount } from 'vue'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { showUnpaid, showUnsure, useOrderPayment } from '@/orders/orderPayment'
import { placeOrder, tellPlaced } from '@/orders/placeOrder'
import type { OrderRequest } from '@/types/checkout'
import { yuan } from '@/utils/money'
import type { Checkout } from './useCheckout'

/** After an order was placed the button rests for so long. */
const PAUSE = 3000

/** From a complete request to a paid order: it is placed once, at the amount that the buyer has seen. */
export function usePlacing(checkout: Checkout) {
  const { isFront } = usePage()
  /** What is to be paid, and how much of it from a balance. */
  const amounts = () => [checkout.summary.payMoney, checkout.summary.fromBalance].join()
  let seen = ''
  /** What was to be paid when the order was placed, and for what. Later choices don't change it any more. */
  let placed = { owed: '', isRx: false }
  let pause: Promise<unknown> | undefined
  const { held, isPaying, isUnsure, pay } = useOrderPayment(
    () => placed,
    (id) => showUnpaid(id, placed),
  )

  const isSeen = () => amounts() === seen || msg('订单金额有变化，请确认后再提交')

  /** An order that is there already is paid again. Who has left the page has given it up. */
  async function place(request: OrderRequest) {
    if (!isFront.value) return
    if (held.value !== undefined) return void (await pay(held.value))
    if (!isSeen()) return
    placed = { owed: yuan(checkout.summary.payMoney), isRx: checkout.purchase.hasPrescription }
    pause = new Promise((resolve) => setTimeout(resolve, PAUSE))
    const answer = await placeOrder(request)
    if (!answer.ok) {
      pause = undefined
      return checkout.doubt()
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
    /** Keeps in mind what the buyer sees as they tap. */
    look: () => void (seen = amounts()),
    isSeen,
    place,
    rest: () => pause,
  }
}
