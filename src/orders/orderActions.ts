/** What buyers do with their orders, from a list and from an order's own page. */
import { ask } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import { msg } from '@/kit/notices'
import { openPage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import {
  order_cancel,
  order_delete,
  order_receiving,
  order_reminder,
  parcel_receiving,
  refunded_order_delete,
} from '@/types/endpoints'
import type { Order } from '@/types/order'

/** Asks the buyer first. Tells whether it was done. */
async function confirmed(question: string, path: Endpoint<null>, fields: Fields): Promise<boolean> {
  const agrees = await ask({ title: '提示', content: question })
  return agrees && (await callAloud('POST', path, fields)).ok
}

export const cancelOrder = (id: Id) => confirmed('确定取消该订单？', order_cancel, { id })
export const deleteOrder = (id: Id) => confirmed('确定删除该订单？', order_delete, { id, type: 1 })
export const deleteRefundedOrder = (id: Id) => confirmed('确定删除该订单？', refunded_order_delete, { id })
/** The buyer has everything, or one parcel of it. */
export const receiveOrder = (id: Id) => confirmed('确认执行该操作？', order_receiving, { id })
export const receiveParcel = (id: Id) => confirmed('确认执行该操作？', parcel_receiving, { id })

/** The buttons that do the same wherever they stand. */
export const usualActions = {
  async remind({ id }: Order) {
    const { ok } = await callAloud('POST', order_reminder, { orderId: id })
    if (ok) msg('发货提醒成功')
  },
  invoice: () => openPage('mine/invoice/invoice'),
  prescribe: ({ id }: Order) => openPage('prescription/Consultation/index', { orderId: id }),
}
