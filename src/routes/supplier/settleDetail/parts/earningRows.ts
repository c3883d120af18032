import { waivableFees } from '@/selling/exemptions'
import { EarningsStatus, type EarningsRecord, type FeeBreakdown } from '@/types/earnings'
import { OrderState } from '@/types/order'
import { RefundState } from '@/types/refund'
import { toCents, formatMoney, sumInCents, formatCents } from '@/utils/money'
import { parseFees } from '../../parts/parseFees'

/** Labels of orders without earnings. Refunded orders have a `RefundState` as `orderState`. */
const closedOrderLabels: Record<number, string> = { [OrderState.cancelled]: '已取消', [RefundState.refunded]: '已退款' }
export const closedOrderLabel = ({ orderState }: EarningsRecord) => closedOrderLabels[orderState]

/** Returns the total of the fees that coupons can waive, in cents. */
const waivableTotal = (fees: FeeBreakdown) =>
  sumInCents(...waivableFees.map((fee) => Math.max(0, Number(fees[fee] ?? 0))))

export const expectedEarnings = ({ earningsMoney, returnMoney }: EarningsRecord) =>
  formatCents(toCents(earningsMoney) - toCents(returnMoney))

/** Coupons can be used once per order, and only until its earnings are settled. */
export const canWaiveFees = (record: EarningsRecord) =>
  record.status === EarningsStatus.unsettled && toCents(record.exemptMoney) === 0

interface FeeRow {
  label: string
  /** Amount with its sign. Absent in headings. */
  text?: string
  isHeading?: boolean
}

/** Returns how the expected earnings are calculated: price, shipping, fees and refunds. */
export function feeRows(record: EarningsRecord): FeeRow[] {
  const fees = parseFees(record)
  const rowIfPositive = (label: string, amount: FeeBreakdown[keyof FeeBreakdown], sign: string) =>
    toCents(amount) > 0 ? [{ label, text: `${sign}￥${formatMoney(amount)}` }] : []
  const postage = Math.abs(Number(fees.postMoney ?? 0))
  return [
    { label: '商品总金额', text: `￥${formatMoney(record.orderMoney)}` },
    ...rowIfPositive('商品邮费', postage, '+'),
    ...(waivableTotal(fees) > 0 ? [{ label: '手续费', isHeading: true }] : []),
    ...rowIfPositive('卖家手续费', fees.serviceCharge, '-'),
    ...rowIfPositive('真伪鉴定费', fees.authenticityMoney, '-'),
    ...rowIfPositive('瑕疵和版本鉴定费', fees.defectsAndVersionsMoney, '-'),
    ...rowIfPositive('鉴定邮费', fees.appraisalPostMoney, '-'),
    ...rowIfPositive('已免除手续费', record.exemptMoney ?? 0, '+'),
    ...rowIfPositive('退款扣除收益', record.returnMoney ?? 0, '-'),
  ]
}
