import { OrderType } from '@/types/cart'
import { AppraisalType } from '@/types/checkout'
import type { Order } from '@/types/order'
import { toCents, formatMoney, sumInCents, formatCents, type Amount } from '@/utils/money'
import { isPaid } from './orderPhases'

export interface LabelledAmount {
  label: string
  text: string
  /** What the amount includes. */
  note?: string
}

type PricedOrder = Pick<
  Order,
  'orderType' | 'money' | 'expressFee' | 'appraisalFee' | 'discountMoney' | 'balancePayMoney' | 'offlinePaymentMoney'
>
type AppraisedOrder = Pick<Order, 'isAppraisal' | 'defectsAndVersionsMoney' | 'authenticityMoney'>

export const isPointsOrder = ({ orderType }: Pick<Order, 'orderType'>) => orderType === OrderType.points

/**
 * Returns the total price in cents, including what is paid from balances, but not the points spent. `expressFee`
 * includes the shipping for the appraisal.
 */
export function totalInCents(order: PricedOrder): number {
  const discount = isPointsOrder(order) ? 0 : toCents(order.discountMoney)
  return Math.max(0, sumInCents(order.money, order.expressFee, order.appraisalFee) - discount)
}

/** Returns the order's total, labelled as paid (实付) or still to be paid (应付). */
export const orderTotal = (order: Order): LabelledAmount => ({
  label: isPaid(order.state) ? '实付金额' : '应付金额',
  text: formatCents(totalInCents(order)),
})

/** Returns a row for the amount, or none if it is 0. */
export const nonZeroAmount = (label: string, amount: Amount, sign = '', note?: string): LabelledAmount[] =>
  toCents(amount) === 0 ? [] : [{ label, text: `${sign}￥${formatMoney(amount)}`, note }]

/** Returns a row with the coupon discount. For points orders, returns a row with the points spent instead. */
export function discountAmounts(order: Pick<Order, 'orderType' | 'discountMoney'>): LabelledAmount[] {
  const { discountMoney } = order
  if (!isPointsOrder(order)) return nonZeroAmount('优惠券', discountMoney, '-')
  return discountMoney == null ? [] : [{ label: '使用积分', text: String(discountMoney) }]
}

/** Returns the total minus the amounts paid from balances. */
export const amountDue = (order: PricedOrder) =>
  formatCents(Math.max(0, totalInCents(order) - sumInCents(order.balancePayMoney, order.offlinePaymentMoney)))

const defects = '瑕疵和版本鉴定'
const authenticity = '真伪鉴定'
const appraisalNames: Record<number, string> = {
  [AppraisalType.defects]: defects,
  [AppraisalType.authenticity]: authenticity,
  [AppraisalType.both]: `${defects}、${authenticity}`,
}
export const appraisalServices = ({ isAppraisal }: AppraisedOrder): string | undefined =>
  appraisalNames[isAppraisal] && `${appraisalNames[isAppraisal]}服务`

export function appraisalFees({
  isAppraisal: type,
  defectsAndVersionsMoney,
  authenticityMoney,
}: AppraisedOrder): LabelledAmount[] {
  if (!type) return []
  const fee = (label: string, amount: Amount) => (amount == null ? [] : [{ label, text: `￥${formatMoney(amount)}` }])
  return [
    ...(type === AppraisalType.authenticity ? [] : fee('瑕疵鉴定费', defectsAndVersionsMoney)),
    ...(type === AppraisalType.defects ? [] : fee('真伪鉴定费', authenticityMoney)),
  ]
}
