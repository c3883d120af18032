import { isPointsOrder, orderTotal, type Sum } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { cents, money, type Amount } from '@/utils/money'

/** What an order has cost, one by one. */
export function parcelSums(order: Order): Sum[] {
  const some = (label: string, amount: Amount, sign = '') =>
    cents(amount) === 0 ? [] : [{ label, text: `${sign}￥${money(amount)}` }]
  return [
    { label: '订单金额', text: `￥${money(order.money)}` },
    ...some('快递费', order.expressFee),
    ...some('鉴定费', order.appraisalFee),
    ...(isPointsOrder(order)
      ? [{ label: '使用积分', text: String(order.discountMoney) }]
      : some('优惠券', order.discountMoney, '-')),
    ...some('余额扣除', order.balancePayMoney, '-'),
    ...some('线下余额扣除', order.offlinePaymentMoney, '-'),
  ]
}

/** What the balances above have left to pay. */
export const parcelTotal = (order: Order): Sum => ({ ...orderTotal(order), text: money(order.payMoney) })
