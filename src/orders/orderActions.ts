/** Actions of buyers on their orders, in the order list and on the order page. */
import { ask, type DialogOptions } from '@/kit/dialogs'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { openPage } from '@/kit/pages'
import { hasNothing, sendStep } from '@/sending/sendStep'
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
import { hasArrived, isCalledOff } from './orderPhases'

type IsDone = (answer: Outcome<Order>) => boolean | undefined

/** Reloads the order or the list. */
type Look = () => unknown

/**
 * Asks for confirmation, then sends the request. Returns whether the action is known to have taken effect, through this
 * request or an earlier one. If it isn't, reloads the order; if the user declines, there is nothing to reload.
 */
async function confirmed(question: DialogOptions, send: () => Promise<boolean>, look: Look): Promise<boolean> {
  if (!(await ask(question))) return false
  const isTaken = await send()
  if (!isTaken) look()
  return isTaken
}
const stepOf = (path: Endpoint<null>, fields: { id: Id; type?: number }, isDone: IsDone) => () =>
  sendStep(path, fields, async () => isDone(await call('GET', order_detail, { id: fields.id })))
const isNow =
  (fits: (state: number) => boolean): IsDone =>
  (answer) =>
    answer.ok && answer.data ? fits(answer.data.state) : undefined

export const cancelOrder = (id: Id, look: Look, question: DialogOptions = { content: '确定取消该订单？' }) =>
  confirmed(question, stepOf(order_cancel, { id }, isNow(isCalledOff)), look)
/** `type`: deletes the order from the buyer's list (1) or the seller's list (2). */
export const deleteOrder = (id: Id, look: Look, type: 1 | 2 = 1) =>
  confirmed({ content: '确定删除该订单？' }, stepOf(order_delete, { id, type }, hasNothing), look)
export const deleteRefundedOrder = (id: Id, look: Look) =>
  confirmed({ content: '确定删除该订单？' }, stepOf(refunded_order_delete, { id }, hasNothing), look)
export const receiveOrder = (id: Id, look: Look) =>
  confirmed({ content: '确认执行该操作？' }, stepOf(order_receiving, { id }, isNow(hasArrived)), look)
/** Confirms the receipt of one parcel. `isReceived` checks on the server whether that has taken effect. */
export const receiveParcel = (id: Id, look: Look, isReceived: () => Promise<boolean | undefined>) =>
  confirmed({ content: '确认执行该操作？' }, () => sendStep(parcel_receiving, { id }, isReceived), look)

/** Actions that are the same in the order list and on the order page. */
export const usualActions = {
  async remind({ id }: Order) {
    const { ok } = await callOrNotify('POST', order_reminder, { orderId: id })
    if (ok) msg('发货提醒成功')
  },
  invoice: () => openPage('mine/invoice/invoice'),
  prescribe: ({ id }: Order) => openPage('prescription/Consultation/index', { orderId: id }),
}
