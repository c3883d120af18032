import { discountSums, orderTotal, someSum, type Sum } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { money } from '@/utils/money'

export const parcelSums = (order: Order): Sum[] => [
  { label: '订单金额', text: `￥${money(order.money)}` },
  ...someSum('快递费', order.expressFee),
  ...someSum('鉴定费', order.appraisalFee),
  ...discountSums(order),
  ...someSum('余额扣除', order.balancePayMoney, '-'),
  ...someSum('线下余额扣除', order.offlinePaymentMoney, '-'),
]

/** Amount due after deducting the balances listed above. */
export const parcelTotal = (order: Order): Sum => ({ ...orderTotal(order), text: money(order.payMoney) })
