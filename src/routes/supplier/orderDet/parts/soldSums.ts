import { appraisalSums, type Sum } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { cents, money, type Amount } from '@/utils/money'

/** What the buyer pays for, one by one. */
export function soldSums(order: Order): Sum[] {
  const some = (label: string, amount: Amount, sign = '', note?: string) =>
    cents(amount) > 0 ? [{ label, text: `${sign}￥${money(amount)}`, note }] : []
  return [
    ...appraisalSums(order),
    ...some('鉴定邮费', order.appraisalPostMoney),
    { label: '商品总金额', text: `￥${money(order.money)}` },
    ...some('优惠券', order.discountMoney, '-'),
    ...some('邮费', order.expressFee, '', cents(order.appraisalPostMoney) > 0 ? '含商品运费及鉴定运费' : undefined),
  ]
}
