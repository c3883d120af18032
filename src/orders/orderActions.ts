/** Actions on orders, in the buyer's order list and on the order page. Sellers use only `deleteOrder`. */
import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { openPage } from '@/kit/pages'
import { confirmsDeletion, sendStep } from '@/sending/sendStep'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import {
  order_cancel,
  order_delete,
  order_detail,
  order_receiving,
  order_reminder,
  parcel_receiving,
  refunded_order_delete,
} from '@/types/endpoints'
import type { Order } from '@/types/order'
import { hasArrived, isCancelledOrClosed } from './orderPhases'

type DoneCheck = (response: Outcome<Order>) => boolean | undefined

/** Reloads the order or the order list. */
type Reload = () => unknown

/**
 * Asks for confirmation, then sends the request. Returns whether the action is known to have taken effect, through this
 * request or an earlier one. Reloads the order if the request was sent, but isn't known to have taken effect.
 */
async function confirmAndSend(question: DialogOptions, send: () => Promise<boolean>, reload: Reload): Promise<boolean> {
  if (!(await showConfirm(question))) return false
  const hasSucceeded = await send()
  if (!hasSucceeded) reload()
  return hasSucceeded
}
const stepRequest = (path: Endpoint<null>, fields: { id: Id; type?: number }, checkDone: DoneCheck) => () =>
  sendStep(path, fields, async () => checkDone(await call('GET', order_detail, { id: fields.id })))
const stateCheck =
  (matches: (state: number) => boolean): DoneCheck =>
  (response) =>
    response.ok && response.data ? matches(response.data.state) : undefined

export const cancelOrder = (id: Id, reload: Reload, question: DialogOptions = { content: '确定取消该订单？' }) =>
  confirmAndSend(question, stepRequest(order_cancel, { id }, stateCheck(isCancelledOrClosed)), reload)
/** `type`: deletes the order from the buyer's list (1) or the seller's list (2). */
export const deleteOrder = (id: Id, reload: Reload, type: 1 | 2 = 1) =>
  confirmAndSend({ content: '确定删除该订单？' }, stepRequest(order_delete, { id, type }, confirmsDeletion), reload)
export const deleteRefundedOrder = (id: Id, reload: Reload) =>
  confirmAndSend({ content: '确定删除该订单？' }, stepRequest(refunded_order_delete, { id }, confirmsDeletion), reload)
export const receiveOrder = (id: Id, reload: Reload) =>
  confirmAndSend({ content: '确认执行该操作？' }, stepRequest(order_receiving, { id }, stateCheck(hasArrived)), reload)
/** Confirms the receipt of one parcel. `isReceived` checks on the server whether that has taken effect. */
export const receiveParcel = (id: Id, reload: Reload, isReceived: () => Promise<boolean | undefined>) =>
  confirmAndSend({ content: '确认执行该操作？' }, () => sendStep(parcel_receiving, { id }, isReceived), reload)

/** Actions that are the same in the order list and on the order page. */
export const sharedActions = {
  async remind({ id }: Order) {
    const { ok } = await callOrNotify('POST', order_reminder, { orderId: id })
    if (ok) msg('发货提醒成功')
  },
  invoice: () => openPage('mine/invoice/invoice'),
  prescribe: ({ id }: Order) => openPage('prescription/Consultation/index', { orderId: id }),
}
