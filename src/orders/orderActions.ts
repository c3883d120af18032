/** What buyers do with their orders, from a list and from an order's own page. */
import { ask } from '@/kit/dialogs'
import { call, callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { openPage } from '@/kit/pages'
import type { Code, Id } from '@/types/account'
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
import { OrderState, type Order } from '@/types/order'
import { hasNothing, sendStep } from '@/utils/sendStep'

type IsDone = (answer: Outcome<Order>) => boolean | undefined

/**
 * Asks first, then sends a step of an order. Tells whether it has been taken, now or before; if not, the page asks the server
 * how the order stands.
 */
async function confirmed(question: string, path: Endpoint<null>, fields: { id: Id; type?: Code }, isDone: IsDone) {
  const agrees = await ask({ title: '提示', content: question })
  return agrees && sendStep(path, fields, async () => isDone(await call('GET', order_detail, { id: fields.id })))
}
const isIn =
  (...states: number[]): IsDone =>
  (answer) =>
    answer.ok && answer.data ? states.includes(answer.data.state) : undefined

export const cancelOrder = (id: Id) =>
  confirmed('确定取消该订单？', order_cancel, { id }, isIn(OrderState.cancelled, OrderState.closed))
/** From the list of the buyer (1) or of the seller (2). */
export const deleteOrder = (id: Id, type: 1 | 2 = 1) =>
  confirmed('确定删除该订单？', order_delete, { id, type }, hasNothing)
export const deleteRefundedOrder = (id: Id) => confirmed('确定删除该订单？', refunded_order_delete, { id }, hasNothing)
/** The buyer has everything. */
export const receiveOrder = (id: Id) =>
  confirmed('确认执行该操作？', order_receiving, { id }, isIn(OrderState.received, OrderState.completed))

/** The buyer has one parcel of it; `isReceived` asks the server about that. */
export async function receiveParcel(id: Id, isReceived: () => Promise<boolean | undefined>) {
  const agrees = await ask({ title: '提示', content: '确认执行该操作？' })
  return agrees && sendStep(parcel_receiving, { id }, isReceived)
}

/** The buttons that do the same wherever they stand. */
export const usualActions = {
  async remind({ id }: Order) {
    const { ok } = await callAloud('POST', order_reminder, { orderId: id })
    if (ok) msg('发货提醒成功')
  },
  invoice: () => openPage('mine/invoice/invoice'),
  prescribe: ({ id }: Order) => openPage('prescription/Consultation/index', { orderId: id }),
}
