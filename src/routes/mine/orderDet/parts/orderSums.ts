import { appraisalSums, isPointsOrder, type Sum } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { cents, money, yuan, type Amount } from '@/utils/money'

/** What buying on behalf costs: the order's amount holds it. */
const serviceFee = (order: Order) =>
  cents(order.discountMoney) || cents(order.money) - cents(order.products?.[0]?.salePrice)

/** The amounts of an order, one by one. */
export function orderSums(order: Order): Sum[] {
  const some = (label: string, amount: Amount, sign = '', note?: string) =>
    cents(amount) === 0 ? [] : [{ label, text: `${sign}￥${money(amount)}`, note }]
  return [
    ...appraisalSums(order),
    ...some('鉴定邮费', order.appraisalPostMoney),
    ...(order.recordLibraryId ? [{ label: '代购手续费', text: `￥${yuan(serviceFee(order))}` }] : []),
    { label: '商品总金额', text: `￥${money(order.money)}` },
    ...some('快递费', order.expressFee, '', '含商品运费及鉴定运费'),
    ...(isPointsOrder(order)
      ? [{ label: '使用积分', text: String(order.discountMoney) }]
      : some('优惠券', order.discountMoney, '-')),
    ...some('余额扣除', order.balancePayMoney, '-'),
    ...some('线下余额扣除', order.offlinePaymentMoney, '-'),
  ]
}
