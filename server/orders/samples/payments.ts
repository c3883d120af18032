import type { Payments } from '../payments'

/** One payment for each flow: at the payment provider, from balances, and from balances with a delay. */
export function addSamplePayments(payments: Payments, payerId: number) {
  payments.addDebt({ id: '1001', payerId, title: '潮汐邮局 黑胶 LP 海盐蓝', amount: 268_00 })
  payments.addDebt({ id: '1002', payerId, title: '用余额付清的订单', amount: 0 })
  payments.addDebt({ id: '1003', payerId, title: '用余额付清、稍后入账的订单', amount: 0, pendingCheckCount: 2 })
}
