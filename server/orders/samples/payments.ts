import type { RechargeRule } from '../../../src/types/wallet'
import { fromNow } from '../../time'
import type { World } from '../../world'

export const rechargeRules: RechargeRule[] = [
  { id: 1, rechargeAmount: 50, donationAmount: 0 },
  { id: 2, rechargeAmount: 100, donationAmount: 0 },
  { id: 3, rechargeAmount: 200, donationAmount: 10 },
  { id: 4, rechargeAmount: 500, donationAmount: 40 },
  { id: 5, rechargeAmount: 1000, donationAmount: 100 },
]

/** One debt for each way in which a payment can go, and what the user has to pay with. */
export function addSamplePayments({ payments, wallets, points, offlineMoney }: World, user: number) {
  payments.owe({ id: '1001', payer: user, title: '潮汐邮局 黑胶 LP 海盐蓝', amount: 268 })
  payments.owe({ id: '1002', payer: user, title: '用余额付清的订单', amount: 0 })
  payments.owe({ id: '1003', payer: user, title: '用余额付清、稍后入账的订单', amount: 0, earlyChecks: 2 })

  wallets.recharge(user, 'P100000', 200, 10, fromNow(-12.3))
  points.add(user, 2460)
  offlineMoney.add(user, 80_00)
}
