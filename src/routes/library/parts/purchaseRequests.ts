/** Loads, cancels and prices purchase requests, in which users ask the operator to buy a record for them. */
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { findRow } from '@/kit/findRow'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { libraryPurchase_list, libraryPurchase_update } from '@/types/endpoints'
import type { useOrderPayment } from '@/orders/orderPayment'
import { isPaid as isOrderPaid } from '@/orders/orderPhases'
import { OrderState } from '@/types/order'
import { type PurchaseChange, type PurchaseRequest, PurchaseRequestState } from '@/types/purchaseRequests'
import { parseTimestamp, serverNow } from '@/utils/dates'
import { toCents, formatCents } from '@/utils/money'
import { getLatestOpenPaymentId } from '@/payment/openPayments'
import { containsValues } from '@/sending/sendForm'
import { sendStep } from '@/sending/sendStep'

export const requestTabs = [
  { name: '未处理', state: PurchaseRequestState.sent, noticeType: 21 },
  { name: '已处理', state: PurchaseRequestState.answered, noticeType: 22 },
  { name: '代购中', state: PurchaseRequestState.toPay, noticeType: 23 },
  { name: '已完成', state: PurchaseRequestState.completed, noticeType: 24 },
] as const

const PAGE_SIZE = 10
export const loadPurchaseRequests = (state: number, page = 1): Promise<Outcome<PurchaseRequest[]>> =>
  call('GET', libraryPurchase_list, { page, limit: PAGE_SIZE, userId: signedInUserId() || undefined, state })

/**
 * Loads the latest data of a purchase request; `data` is undefined if no list contains it. Searches the lists of all
 * states, as the server has no endpoint for a single purchase request.
 */
export async function findPurchaseRequest({
  id,
  state = PurchaseRequestState.sent,
}: {
  id: Id
  state?: PurchaseRequestState
}): Promise<Outcome<PurchaseRequest>> {
  const otherStates = requestTabs.map((tab) => tab.state).filter((it) => it !== state)
  for (const searchedState of [state, ...otherStates]) {
    const response = await findRow(
      PAGE_SIZE,
      ({ page }) => loadPurchaseRequests(searchedState, page),
      (it) => it.id === id,
    )
    if (!response.ok || response.data) return response
  }
  return { ok: true, data: undefined }
}

/**
 * Sends the user's decision: to accept or reject the operator's response, or to cancel. Returns whether the server has
 * applied it, now or in an earlier attempt. The lists may lack cancelled purchase requests.
 */
export const updatePurchaseRequest = (change: PurchaseChange) =>
  sendStep(libraryPurchase_update, change, async () => {
    const response = await findPurchaseRequest(change)
    if (!response.ok) return undefined
    return response.data
      ? containsValues(response.data, change)
      : 'state' in change && change.state === PurchaseRequestState.cancelled
  })

/** Checks the order, as it may already be paid while the purchase request is still in the state `toPay`. */
export const isPaid = ({ orderId, orderDTO }: PurchaseRequest) =>
  Boolean(orderId) && isOrderPaid(Number(orderDTO?.orderState))

/** An order can be paid for ten minutes. */
const PAYMENT_WINDOW_MS = 600_000

/** Id of the purchase request's order if it can still be paid. Otherwise, paying creates a new order. */
export function payableOrderId({ orderId, orderDTO }: PurchaseRequest): PurchaseRequest['orderId'] {
  if (!orderId || orderDTO?.orderState === OrderState.cancelled) return undefined
  const age = Math.abs(serverNow().getTime() - parseTimestamp(orderDTO?.createDate ?? '').getTime())
  return age < PAYMENT_WINDOW_MS || getLatestOpenPaymentId('order', orderId) ? orderId : undefined
}

/** Cancels a purchase request and its order. Asks for confirmation if the order may already have been paid. */
export async function cancelPurchaseRequest(
  request: PurchaseRequest,
  { cancelUnpaid }: ReturnType<typeof useOrderPayment>,
) {
  let latestRequest = request
  // The open payment may belong to an order that was created after this purchase request was loaded.
  if (getLatestOpenPaymentId('order') !== undefined) {
    const response = await findPurchaseRequest(request)
    if (!response.ok) return msg(NETWORK_ERROR)
    latestRequest = response.data ?? request
  }
  const cancel = async (confirmation?: DialogOptions) =>
    (!confirmation || (await showConfirm(confirmation))) &&
    updatePurchaseRequest({ id: request.id, state: PurchaseRequestState.cancelled })
  const payableId = payableOrderId(latestRequest)
  const isCancelled = await (payableId ? cancelUnpaid(payableId, cancel) : cancel())
  if (isCancelled) msg('已取消')
  return isCancelled
}

/**
 * Total to pay: price and fee. A coupon covers the whole fee, and with `isFeeWaived` the operator charges none. If an
 * order already exists and can still be paid, the discount of that order applies instead of the coupon.
 */
export function totalToPay(request: PurchaseRequest, hasCoupon: boolean, isFeeWaived: boolean): string {
  const fee = isFeeWaived ? 0 : toCents(request.purchaseOnBehalf)
  const discount = payableOrderId(request) ? toCents(request.orderDTO?.discountMoney) : hasCoupon ? fee : 0
  return formatCents(Math.max(0, toCents(request.idealPrice) + fee - discount))
}
