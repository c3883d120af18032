import { type PointsRule, PointsRuleType } from '../../src/types/points'

const IN_FORCE = 2
const OFF = 1

export const pointsRules: PointsRule[] = [
  {
    id: 1,
    type: PointsRuleType.signIn,
    state: IN_FORCE,
    giveMode: 2,
    firstGiveIntegral: 20,
    superpositionIntegral: 5,
    maxFrequency: 6,
  },
  { id: 2, type: PointsRuleType.order, state: IN_FORCE, firstGiveIntegral: 100, proportionGiftsOrders: 1 },
  { id: 3, type: PointsRuleType.cash, state: OFF, firstGiveIntegral: 0, proportionGiftsOrders: 10 },
  { id: 4, type: PointsRuleType.goods, state: IN_FORCE },
  {
    id: 5,
    type: PointsRuleType.member,
    state: IN_FORCE,
    giveMode: 1,
    firstGiveIntegral: 200,
    fixedGiveIntegral: 100,
  },
]
