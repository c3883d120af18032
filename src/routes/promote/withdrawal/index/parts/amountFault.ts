import { type Amount, cents, isAmount, hasPartialCents } from '@/utils/money'

export function amountFault(typed: string, ktx: Amount, minMoney: number): string | undefined {
  if (!isAmount(typed) || cents(typed) === 0) return '请输入提现金额'
  if (hasPartialCents(typed)) return '提现金额最多两位小数'
  if (cents(typed) > cents(ktx)) return '提现金额不能大于可提金额'
  return cents(typed) < cents(minMoney) ? '提现金额不能低于最小提现金额' : undefined
}
