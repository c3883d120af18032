import { appraisalFees, discountAmounts, nonZeroAmount, type LabelledAmount } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { cents, money } from '@/utils/money'

export const soldAmounts = (order: Order): LabelledAmount[] => [
  ...appraisalFees(order),
  ...nonZeroAmount('鉴定邮费', order.appraisalPostMoney),
  { label: '商品总金额', text: `￥${money(order.money)}` },
  ...discountAmounts(order),
  ...nonZeroAmount(
    '邮费',
    order.expressFee,
    '',
    cents(order.appraisalPostMoney) > 0 ? '含商品运费及鉴定运费' : undefined,
  ),
]
