/** Requests for records that the operator buys for the user: where one stands, and what it costs. */
import { ask, type DialogOptions } from '@/kit/dialogs'
import { findRow } from '@/kit/findRow'
import { call, type Outcome } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'
import { viewerId } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { libraryPurchase_list, libraryPurchase_update } from '@/types/endpoints'
import type { useOrderPayment } from '@/orders/orderPayment'
import { isPaid as isOrderPaid } from '@/orders/orderPhases'
import { OrderState } from '@/types/order'
import { type PurchaseChange, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { localDate, serverNow } from '@/utils/dates'
import { cents, yuan } from '@/utils/money'
import { openPayment } from '@/payment/openPayments'
import { holds } from '@/sending/sendForm'
import { sendStep } from '@/sending/sendStep'

export const requestTabs = [
  { name: '未处理', state: RequestState.sent, notice: 21 },
  { name: '已处理', state: RequestState.answered, notice: 22 },
  { name: '代购中', state: RequestState.toPay, notice: 23 },
  { name: '已完成', state: RequestState.done, notice: 24 },
] as const

const PAGE = 10
export const loadRequests = (state: number, page = 1): Promise<Outcome<PurchaseRequest[]>> =>
  call('GET', libraryPurchase_list, { page, limit: PAGE, userId: viewerId() || undefined, state })

/** The request as it stands now; the server has it in its lists only. Nothing where it is gone. */
export async function findRequest({
  id,
  state = RequestState.sent,
}: {
  id: Id
  state?: RequestState
}): Promise<Outcome<PurchaseRequest>> {
  const others = requestTabs.map((tab) => tab.state).filter((it) => it !== state)
  for (const tab of [state, ...others]) {
    const found = await findRow(
      PAGE,
      ({ page }) => loadRequests(tab, page),
      (it) => it.id === id,
    )
    if (!found.ok || found.data) return found
  }
  return { ok: true, data: undefined }
}

/**
 * What the user says to the operator's answer. Whether the server has it, now or from before; what was cancelled is in none of
 * its lists any more.
 */
export const changeRequest = (change: PurchaseChange) =>
  sendStep(libraryPurchase_update, change, async () => {
    const found = await findRequest(change)
    if (!found.ok) return undefined
    return found.data ? holds(found.data, change) : 'state' in change && change.state === RequestState.cancelled
  })

/** Its order may have been paid before the request says so. */
export const isPaid = ({ orderId, orderDTO }: PurchaseRequest) =>
  Boolean(orderId) && isOrderPaid(Number(orderDTO?.orderState))

const TIME_TO_PAY = 600_000

/** The order that can still be paid; without one the payment makes a new one. */
export function openOrder({ orderId, orderDTO }: PurchaseRequest): PurchaseRequest['orderId'] {
  if (!orderId || orderDTO?.orderState === OrderState.cancelled) return undefined
  const age = Math.abs(serverNow().getTime() - localDate(orderDTO?.createDate ?? '').getTime())
  return age < TIME_TO_PAY || openPayment('order', orderId) ? orderId : undefined
}

/** Cancels a request, and its order with it: where that may have been paid, not without a question. */
export async function cancelRequest(request: PurchaseRequest, { giveUp }: ReturnType<typeof useOrderPayment>) {
  let known = request
  // The payment under way can be for an order of which the page hasn't heard yet.
  if (openPayment('order') !== undefined) {
    const found = await findRequest(request)
    if (!found.ok) return msg(BAD_LINE)
    known = found.data ?? request
  }
  const cancel = async (doubt?: DialogOptions) =>
    (!doubt || (await ask(doubt))) && changeRequest({ id: request.id, state: RequestState.cancelled })
  const order = openOrder(known)
  const isCancelled = await (order ? giveUp(order, cancel) : cancel())
  if (isCancelled) msg('已取消')
  return isCancelled
}

/** What it comes to. A coupon takes the whole fee off, and so does the operator at times. */
export function sumOf(request: PurchaseRequest, hasCoupon: boolean, isFree: boolean): string {
  const fee = isFree ? 0 : cents(request.purchaseOnBehalf)
  const discount = openOrder(request) ? cents(request.orderDTO?.discountMoney) : hasCoupon ? fee : 0
  return yuan(Math.max(0, cents(request.idealPrice) + fee - discount))
}
