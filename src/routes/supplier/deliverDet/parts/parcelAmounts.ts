import { discountAmounts, orderTotal, nonZeroAmount, type LabelledAmount } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { formatMoney } from '@/utils/money'

export const parcelAmounts = (order: Order): LabelledAmount[] => [
  { label: '订单金额', text: `￥${formatMoney(order.money)}` },
  ...nonZeroAmount('快递费', order.expressFee),
  ...nonZeroAmount('鉴定费', order.appraisalFee),
  ...discountAmounts(order),
  ...nonZeroAmount('余额扣除', order.balancePayMoney, '-'),
  ...nonZeroAmount('线下余额扣除', order.offlinePaymentMoney, '-'),
]

/** Unlike `orderTotal`, leaves out what the buyer has paid from balances. */
export const parcelTotal = (order: Order): LabelledAmount => ({
  ...orderTotal(order),
  text: formatMoney(order.payMoney),
})
