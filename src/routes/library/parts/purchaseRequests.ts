/** Functions for purchase requests, in which users ask the operator to buy a record for them. */
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { findRow } from '@/kit/findRow'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { loadUserData } from '@/kit/userData'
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
import { sendIrreversible } from '@/sending/sendIrreversible'

/** `noticeType` is the type of the notices about the requests in a tab. */
export const purchaseRequestTabs = [
  { name: '未处理', state: PurchaseRequestState.sent, noticeType: 21 },
  { name: '已处理', state: PurchaseRequestState.answered, noticeType: 22 },
  { name: '代购中', state: PurchaseRequestState.toPay, noticeType: 23 },
  { name: '已完成', state: PurchaseRequestState.completed, noticeType: 24 },
] as const

const PAGE_SIZE = 10
export const loadPurchaseRequests = (state: number, page = 1): Promise<Outcome<PurchaseRequest[]>> =>
  loadUserData((userId) => call('GET', libraryPurchase_list, { page, limit: PAGE_SIZE, userId, state }))

/**
 * Loads the latest data of a purchase request; `data` is undefined if no list contains it. Searches the lists of all
 * tabs, as the server has no endpoint for a single purchase request.
 */
export async function findPurchaseRequest({
  id,
  state = PurchaseRequestState.sent,
}: {
  id: Id
  state?: PurchaseRequestState
}): Promise<Outcome<PurchaseRequest>> {
  const otherStates = purchaseRequestTabs.map((tab) => tab.state).filter((it) => it !== state)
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
 * Accepts or rejects the operator's reply, or cancels the purchase request. Resolves to true if the server has applied
 * the change, even in an earlier attempt.
 */
export const updatePurchaseRequest = (change: PurchaseChange) =>
  sendIrreversible(libraryPurchase_update, change, async () => {
    const response = await findPurchaseRequest(change)
    if (!response.ok) return undefined
    if (response.data) return containsValues(response.data, change)
    // Cancelled purchase requests may be missing from all lists.
    return 'state' in change && change.state === PurchaseRequestState.cancelled
  })

/** Whether the order is paid. The purchase request may still be in the state `toPay`. */
export const isPaid = ({ orderId, orderDTO }: PurchaseRequest) =>
  Boolean(orderId) && isOrderPaid(Number(orderDTO?.orderState))

/** An order can be paid for ten minutes. */
const PAYMENT_WINDOW_MS = 600_000

/** Id of the purchase request's order if that can still be paid. Otherwise, the user pays with a new order. */
export function payableOrderId({ orderId, orderDTO }: PurchaseRequest): PurchaseRequest['orderId'] {
  if (!orderId || orderDTO?.orderState === OrderState.cancelled) return undefined
  const ageMs = Math.abs(serverNow().getTime() - parseTimestamp(orderDTO?.createDate ?? '').getTime())
  return ageMs < PAYMENT_WINDOW_MS || getLatestOpenPaymentId('order', orderId) ? orderId : undefined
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
  async function cancel(confirmation?: DialogOptions) {
    if (confirmation && !(await showConfirm(confirmation))) return false
    return updatePurchaseRequest({ id: request.id, state: PurchaseRequestState.cancelled })
  }
  const payableId = payableOrderId(latestRequest)
  const isCancelled = await (payableId ? cancelUnpaid(payableId, cancel) : cancel())
  if (isCancelled) msg('已取消')
  return isCancelled
}

interface FeeReductions {
  /** The user has selected a coupon, which covers the whole service fee. */
  hasCoupon: boolean
  /** The operator charges no service fees at present. */
  isFeeWaived: boolean
}
/**
 * Price of the record and service fee. If an order exists and can still be paid, the discount of that order applies
 * instead of the coupon.
 */
export function totalToPay(request: PurchaseRequest, { hasCoupon, isFeeWaived }: FeeReductions): string {
  const fee = isFeeWaived ? 0 : toCents(request.purchaseOnBehalf)
  const couponDiscount = hasCoupon ? fee : 0
  const discount = payableOrderId(request) ? toCents(request.orderDTO?.discountMoney) : couponDiscount
  return formatCents(Math.max(0, toCents(request.idealPrice) + fee - discount))
}
