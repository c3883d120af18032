import { showConfirm, type DialogOptions } from '@/kit/dialogs'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { openPage } from '@/kit/pages'
import { confirmsDeletion, sendIrreversible } from '@/sending/sendIrreversible'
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

/** Checks in the reloaded order whether the action has taken effect; undefined if the reload failed. */
type EffectCheck = (response: Outcome<Order>) => boolean | undefined

type Reload = () => unknown

/**
 * Asks for confirmation, then sends the request. Returns whether the action is known to have taken effect, through this
 * request or an earlier one. Reloads the order if the request was sent, but isn't known to have taken effect.
 */
async function confirmAndSend(
  confirmation: DialogOptions,
  send: () => Promise<boolean>,
  reload: Reload,
): Promise<boolean> {
  if (!(await showConfirm(confirmation))) return false
  const hasSucceeded = await send()
  if (!hasSucceeded) reload()
  return hasSucceeded
}
const sendAndCheck = (path: Endpoint<null>, fields: { id: Id; type?: number }, hasTakenEffect: EffectCheck) =>
  sendIrreversible(path, fields, async () => hasTakenEffect(await call('GET', order_detail, { id: fields.id })))
const checkState =
  (matches: (state: number) => boolean): EffectCheck =>
  (response) =>
    response.ok && response.data ? matches(response.data.state) : undefined

export const cancelOrder = (id: Id, reload: Reload, confirmation: DialogOptions = { content: '确定取消该订单？' }) =>
  confirmAndSend(confirmation, () => sendAndCheck(order_cancel, { id }, checkState(isCancelledOrClosed)), reload)

const ORDER_LIST_TYPE = { buyer: 1, seller: 2 }
const deleteOrder = (id: Id, reload: Reload, type: number) =>
  confirmAndSend(
    { content: '确定删除该订单？' },
    () => sendAndCheck(order_delete, { id, type }, confirmsDeletion),
    reload,
  )
/** Deletes an order only from the buyer's list. */
export const deleteBoughtOrder = (id: Id, reload: Reload) => deleteOrder(id, reload, ORDER_LIST_TYPE.buyer)
/** Deletes an order only from the seller's list. */
export const deleteSoldOrder = (id: Id, reload: Reload) => deleteOrder(id, reload, ORDER_LIST_TYPE.seller)
export const deleteRefundedOrder = (id: Id, reload: Reload) =>
  confirmAndSend(
    { content: '确定删除该订单？' },
    () => sendAndCheck(refunded_order_delete, { id }, confirmsDeletion),
    reload,
  )

export const receiveOrder = (id: Id, reload: Reload) =>
  confirmAndSend(
    { content: '确认执行该操作？' },
    () => sendAndCheck(order_receiving, { id }, checkState(hasArrived)),
    reload,
  )
/**
 * Confirms the receipt of one parcel. `isReceived` reloads the parcel to check whether the request has taken effect.
 */
export const receiveParcel = (id: Id, reload: Reload, isReceived: () => Promise<boolean | undefined>) =>
  confirmAndSend({ content: '确认执行该操作？' }, () => sendIrreversible(parcel_receiving, { id }, isReceived), reload)

/** Actions that are the same in the order list and on the order page. */
export const sharedActions = {
  async remind({ id }: Order) {
    const { ok } = await callOrNotify('POST', order_reminder, { orderId: id })
    if (ok) msg('发货提醒成功')
  },
  invoice: () => openPage('mine/invoice/invoice'),
  prescribe: ({ id }: Order) => openPage('prescription/Consultation/index', { orderId: id }),
}
