import { PointsRuleType, type PointsRule } from '@/types/points'

const ACTIVE_STATE = 2
/** Value of `giveMode`: after the first time, the user always gets the same number of points. */
const FIXED_GIFT = 1

type RuleText = (rule: PointsRule) => string

const firstGiftText = ({ firstGiveIntegral = 0 }: PointsRule) => `首次赠送${firstGiveIntegral}积分，`
const fixedGiftText: RuleText = (rule) => `${firstGiftText(rule)}后续每次赠送${rule.fixedGiveIntegral ?? 0}积分`
const growingGiftText: RuleText = (rule) =>
  `${firstGiftText(rule)}连续叠加赠送${rule.superpositionIntegral ?? 0}积分，最多叠加${rule.maxFrequency ?? 0}次`
const fixedOrGrowingGiftText: RuleText = (rule) =>
  Number(rule.giveMode) === FIXED_GIFT ? fixedGiftText(rule) : growingGiftText(rule)

const { checkIn, order, cash, goods, member, distributor, other } = PointsRuleType
const ruleTypes: Record<number, { name: string; text?: RuleText }> = {
  [checkIn]: { name: '签到送积分', text: fixedOrGrowingGiftText },
  [order]: {
    name: '下单送积分',
    text: ({ firstGiveIntegral = 0, proportionGiftsOrders = 0 }) =>
      `首单赠送${firstGiveIntegral}积分，下单消费1元赠送${proportionGiftsOrders}积分`,
  },
  [cash]: {
    name: '现金兑换积分',
    text: (rule) => `${firstGiftText(rule)}现金兑换积分比例${rule.proportionGiftsOrders ?? 0}`,
  },
  [goods]: { name: '积分兑换商品' },
  [member]: { name: '推荐会员', text: fixedOrGrowingGiftText },
  [distributor]: { name: '推荐分销商', text: fixedOrGrowingGiftText },
  [other]: { name: '其它', text: fixedGiftText },
}

export const isRuleActive = ({ state }: PointsRule) => state === ACTIVE_STATE
export const ruleName = ({ type }: PointsRule) => ruleTypes[type]?.name ?? ''
export const ruleText = (rule: PointsRule) => ruleTypes[rule.type]?.text?.(rule) ?? ''
