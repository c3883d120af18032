import { appraisalFees, discountAmounts, nonZeroAmount, type LabelledAmount } from '@/orders/orderAmounts'
import type { Order } from '@/types/order'
import { toCents, formatMoney } from '@/utils/money'

export function soldAmounts(order: Order): LabelledAmount[] {
  const postageNote = toCents(order.appraisalPostMoney) > 0 ? '含商品运费及鉴定运费' : undefined
  return [
    ...appraisalFees(order),
    ...nonZeroAmount('鉴定邮费', order.appraisalPostMoney),
    { label: '商品总金额', text: `￥${formatMoney(order.money)}` },
    ...discountAmounts(order),
    ...nonZeroAmount('邮费', order.expressFee, '', postageNote),
  ]
}
