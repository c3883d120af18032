/** Text that says when an order will be cancelled automatically (if unpaid) or count as received (if shipped). */
import { isClosed } from '@/orders/orderPhases'
import { OrderState, type Order } from '@/types/order'
import type { ServerConfig } from '@/types/config'
import { formatChineseTimestamp, parseTimestamp, serverNow } from '@/utils/dates'

const MINUTE_MS = 60_000
const DEFAULT_RECEIPT_DAYS = 15

function minutesLeftToPay({ createDate }: Pick<Order, 'createDate'>, limitMinutes: number): number {
  return limitMinutes - Math.ceil((serverNow().getTime() - parseTimestamp(createDate).getTime()) / MINUTE_MS)
}

function automaticReceiptDate(deliverTime: string, days: number): string {
  const date = parseTimestamp(deliverTime)
  date.setDate(date.getDate() + (days > 0 ? days : DEFAULT_RECEIPT_DAYS))
  return formatChineseTimestamp(date)
}

const { unpaid, toPickUp, shipped, received } = OrderState
const STATES_WITH_RECEIPT_DATE: number[] = [toPickUp, shipped, received]

export function deadlineText(
  order: Pick<Order, 'state' | 'createDate' | 'deliverTime'>,
  serverConfig: ServerConfig,
): string | undefined {
  const { state, deliverTime } = order
  if (state === unpaid) {
    const minutes = minutesLeftToPay(order, Number(serverConfig.order_cancel_expire_time))
    return minutes > 0 ? `如未付款，该订单会在${minutes}分钟后自动取消` : undefined
  }
  if (!deliverTime || !(STATES_WITH_RECEIPT_DATE.includes(state) || isClosed(state))) return undefined
  const receiptTime = automaticReceiptDate(deliverTime, Number(serverConfig.after_shipment_order_completion_time))
  return `该订单会在${receiptTime}自动确认收货`
}
