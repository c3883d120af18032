import { type PointsRule, PointsRuleType } from '../../src/types/points'

const ENABLED = 2
const DISABLED = 1

export const pointsRules: PointsRule[] = [
  {
    id: 1,
    type: PointsRuleType.checkIn,
    state: ENABLED,
    giveMode: 2,
    firstGiveIntegral: 20,
    superpositionIntegral: 5,
    maxFrequency: 6,
  },
  { id: 2, type: PointsRuleType.order, state: ENABLED, firstGiveIntegral: 100, proportionGiftsOrders: 1 },
  { id: 3, type: PointsRuleType.cash, state: DISABLED, firstGiveIntegral: 0, proportionGiftsOrders: 10 },
  { id: 4, type: PointsRuleType.goods, state: ENABLED },
  {
    id: 5,
    type: PointsRuleType.member,
    state: ENABLED,
    giveMode: 1,
    firstGiveIntegral: 200,
    fixedGiveIntegral: 100,
  },
]
