import { type Amount, toCents, isAmount, hasPartialCents } from '@/utils/money'

export function amountProblem(amount: string, availableAmount: Amount, minAmount: number): string | undefined {
  if (!isAmount(amount) || toCents(amount) === 0) return '请输入提现金额'
  if (hasPartialCents(amount)) return '提现金额最多两位小数'
  if (toCents(amount) > toCents(availableAmount)) return '提现金额不能大于可提金额'
  return toCents(amount) < toCents(minAmount) ? '提现金额不能低于最小提现金额' : undefined
}
