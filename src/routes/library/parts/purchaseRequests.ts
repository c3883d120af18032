/** Purchase requests: records that the operator buys for the user. Loading, cancelling and pricing. */
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { findRow } from '@/kit/findRow'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { signedInUserId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { libraryPurchase_list, libraryPurchase_update } from '@/types/endpoints'
import type { useOrderPayment } from '@/orders/orderPayment'
import { isPaid as isOrderPaid } from '@/orders/orderPhases'
import { OrderState } from '@/types/order'
import { type PurchaseChange, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { localDate, serverNow } from '@/utils/dates'
import { cents, yuan } from '@/utils/money'
import { latestOpenPaymentId } from '@/payment/openPayments'
import { containsValues } from '@/sending/sendForm'
import { sendStep } from '@/sending/sendStep'

export const requestTabs = [
  { name: '未处理', state: RequestState.sent, noticeType: 21 },
  { name: '已处理', state: RequestState.answered, noticeType: 22 },
  { name: '代购中', state: RequestState.toPay, noticeType: 23 },
  { name: '已完成', state: RequestState.done, noticeType: 24 },
] as const

const PAGE_SIZE = 10
export const loadPurchaseRequests = (state: number, page = 1): Promise<Outcome<PurchaseRequest[]>> =>
  call('GET', libraryPurchase_list, { page, limit: PAGE_SIZE, userId: signedInUserId() || undefined, state })

/**
 * Returns the current state of a request, or no data if it is in none of the lists. Searches the lists of all states,
 * as the server has no endpoint for a single request.
 */
export async function findPurchaseRequest({
  id,
  state = RequestState.sent,
}: {
  id: Id
  state?: RequestState
}): Promise<Outcome<PurchaseRequest>> {
  const others = requestTabs.map((tab) => tab.state).filter((it) => it !== state)
  for (const tab of [state, ...others]) {
    const response = await findRow(
      PAGE_SIZE,
      ({ page }) => loadPurchaseRequests(tab, page),
      (it) => it.id === id,
    )
    if (!response.ok || response.data) return response
  }
  return { ok: true, data: undefined }
}

/**
 * Sends the user's decision: to accept or reject the operator's response, or to cancel. Returns whether the server has
 * applied it, now or in an earlier attempt. Cancelled requests may be missing from all lists.
 */
export const updatePurchaseRequest = (change: PurchaseChange) =>
  sendStep(libraryPurchase_update, change, async () => {
    const response = await findPurchaseRequest(change)
    if (!response.ok) return undefined
    return response.data
      ? containsValues(response.data, change)
      : 'state' in change && change.state === RequestState.cancelled
  })

/** The order may already be paid while the request is still in the state "to pay". */
export const isPaid = ({ orderId, orderDTO }: PurchaseRequest) =>
  Boolean(orderId) && isOrderPaid(Number(orderDTO?.orderState))

const PAYMENT_WINDOW_MS = 600_000

/** Id of the order that can still be paid. Without one, paying creates a new order. */
export function payableOrderId({ orderId, orderDTO }: PurchaseRequest): PurchaseRequest['orderId'] {
  if (!orderId || orderDTO?.orderState === OrderState.cancelled) return undefined
  const age = Math.abs(serverNow().getTime() - localDate(orderDTO?.createDate ?? '').getTime())
  return age < PAYMENT_WINDOW_MS || latestOpenPaymentId('order', orderId) ? orderId : undefined
}

/** Cancels a request and its order. Asks for confirmation first if the order may already have been paid. */
export async function cancelPurchaseRequest(
  request: PurchaseRequest,
  { cancelUnpaid }: ReturnType<typeof useOrderPayment>,
) {
  let latestRequest = request
  // The payment in progress may belong to an order that was created after this request was loaded.
  if (latestOpenPaymentId('order') !== undefined) {
    const response = await findPurchaseRequest(request)
    if (!response.ok) return msg(NETWORK_ERROR)
    latestRequest = response.data ?? request
  }
  const cancel = async (confirmation?: DialogOptions) =>
    (!confirmation || (await showConfirm(confirmation))) &&
    updatePurchaseRequest({ id: request.id, state: RequestState.cancelled })
  const payableId = payableOrderId(latestRequest)
  const isCancelled = await (payableId ? cancelUnpaid(payableId, cancel) : cancel())
  if (isCancelled) msg('已取消')
  return isCancelled
}

/** Total to pay. A coupon covers the whole fee; `isFree` means that the operator charges none. */
export function totalToPay(request: PurchaseRequest, hasCoupon: boolean, isFree: boolean): string {
  const fee = isFree ? 0 : cents(request.purchaseOnBehalf)
  const discount = payableOrderId(request) ? cents(request.orderDTO?.discountMoney) : hasCoupon ? fee : 0
  return yuan(Math.max(0, cents(request.idealPrice) + fee - discount))
}
