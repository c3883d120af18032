/** What an order costs, as lists of orders and its own page say it. */
import { OrderType } from '@/types/cart'
import { AppraisalType } from '@/types/checkout'
import type { Order } from '@/types/order'
import { cents, money, sum, yuan, type Amount } from '@/utils/money'
import { isPaid } from './orderPhases'

export interface Sum {
  label: string
  text: string
  /** What it holds. */
  note?: string
}

type Priced = Pick<
  Order,
  'orderType' | 'money' | 'expressFee' | 'appraisalFee' | 'discountMoney' | 'balancePayMoney' | 'offlinePaymentMoney'
>
type Appraised = Pick<Order, 'isAppraisal' | 'defectsAndVersionsMoney' | 'authenticityMoney'>

export const isPointsOrder = ({ orderType }: Pick<Order, 'orderType'>) => orderType === OrderType.points

/** What an order costs in all, in cents: also what balances pay, but no points. The freight holds that of the appraisal. */
export function totalOf(order: Priced): number {
  const discount = isPointsOrder(order) ? 0 : cents(order.discountMoney)
  return Math.max(0, sum(order.money, order.expressFee, order.appraisalFee) - discount)
}

/** What there is to pay, or was paid, as buyer, seller and store read it. */
export const orderTotal = (order: Order): Sum => ({
  label: isPaid(order.state) ? '实付金额' : '应付金额',
  text: yuan(totalOf(order)),
})

/** An amount, where there is one. */
export const someSum = (label: string, amount: Amount, sign = '', note?: string): Sum[] =>
  cents(amount) === 0 ? [] : [{ label, text: `${sign}￥${money(amount)}`, note }]

/** What the coupon takes off, or how many points an order costs, if the server says so. */
export function discountSums(order: Pick<Order, 'orderType' | 'discountMoney'>): Sum[] {
  const { discountMoney } = order
  if (!isPointsOrder(order)) return someSum('优惠券', discountMoney, '-')
  return discountMoney == null ? [] : [{ label: '使用积分', text: String(discountMoney) }]
}

/** What the balances leave to pay. */
export const leftToPay = (order: Priced) =>
  yuan(Math.max(0, totalOf(order) - sum(order.balancePayMoney, order.offlinePaymentMoney)))

const defects = '瑕疵和版本鉴定'
const authenticity = '真伪鉴定'
const services: Record<number, string> = {
  [AppraisalType.defects]: defects,
  [AppraisalType.authenticity]: authenticity,
  [AppraisalType.both]: `${defects}、${authenticity}`,
}
/** Which appraisals were ordered; nothing without any. */
export const appraisalServices = ({ isAppraisal }: Appraised): string | undefined =>
  services[isAppraisal] && `${services[isAppraisal]}服务`

/** The fee of each appraisal. */
export function appraisalSums({ isAppraisal: type, defectsAndVersionsMoney, authenticityMoney }: Appraised): Sum[] {
  const fee = (label: string, amount: Amount, other: number) =>
    type && type !== other && amount != null ? [{ label, text: `￥${money(amount)}` }] : []
  return [
    ...fee('瑕疵鉴定费', defectsAndVersionsMoney, AppraisalType.authenticity),
    ...fee('真伪鉴定费', authenticityMoney, AppraisalType.defects),
  ]
}
