import { PointsSource } from '../../../src/types/points'
import { timeInDays } from '../../time'
import type { RechargeCard } from '../cards'
import type { Ledger } from '../ledger'

/** The page of links mentions the first card. */
export const sampleCards: RechargeCard[] = [
  { number: '60010001', password: '123456', amount: 100_00 },
  { number: '60010002', password: '123456', amount: 50_00 },
]

/** Points that weren't earned by orders. */
const rewards: [daysAgo: number, title: string, source: PointsSource, points: number][] = [
  [33, '签到', PointsSource.checkIn, 20],
  [19, '推荐会员', PointsSource.member, 200],
  [5, '签到', PointsSource.checkIn, 20],
  [1, '签到', PointsSource.checkIn, 20],
]

export function addSampleMoney(ledger: Ledger, user: number) {
  ledger.recharge(user, 'P100000', 200_00, 10_00, timeInDays(-12.3))
  ledger.book('offline', user, { kind: 'recharge', title: '门店充值', change: 100_00 }, timeInDays(-20))
  for (const [ago, title, source, change] of rewards)
    ledger.book('points', user, { kind: 'reward', title, source, change }, timeInDays(-ago))
}
