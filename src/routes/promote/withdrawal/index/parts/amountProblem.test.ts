import { expect, test } from 'vitest'
import { amountProblem } from './amountProblem'

test.each([
  ['', 80, 1, '请输入提现金额'],
  ['0', 80, 1, '请输入提现金额'],
  ['1e1', 80, 1, '请输入提现金额'],
  ['12.345', 80, 1, '提现金额最多两位小数'],
  ['9', '80', 10, '提现金额不能低于最小提现金额'],
  ['10', '80', 10, undefined],
  ['100', '80', 10, '提现金额不能大于可提金额'],
  ['80.00', '80', 10, undefined],
])('withdrawing "%s" of %s with a minimum of %s: %s', (amount, available, minAmount, problem) => {
  expect(amountProblem(amount, available, minAmount)).toBe(problem)
})
