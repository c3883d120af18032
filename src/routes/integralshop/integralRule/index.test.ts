import { expect, test } from 'vitest'
import { config_get, points_rules } from '@/types/endpoints'
import { PointsRuleType } from '@/types/points'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

const [INACTIVE, ACTIVE] = [1, 2]
const [FIXED_GIFT, GROWING_GIFT] = [1, 2]
const rule = { state: ACTIVE, firstGiveIntegral: 20, fixedGiveIntegral: 10, superpositionIntegral: 5, maxFrequency: 6 }
const rules = [
  { ...rule, type: PointsRuleType.checkIn, giveMode: FIXED_GIFT },
  { ...rule, type: PointsRuleType.member, giveMode: GROWING_GIFT },
  { ...rule, type: PointsRuleType.order, proportionGiftsOrders: 3 },
  { ...rule, type: PointsRuleType.goods },
  { ...rule, type: PointsRuleType.other, state: INACTIVE },
]

test.each([
  ["the operator's text", '<p>多听唱片</p>', ['多听唱片']],
  ["a placeholder if the operator's text is empty", '<p><br></p>', ['暂无~']],
  [
    'the active rules if the operator has set no text',
    undefined,
    [
      '签到送积分首次赠送20积分，后续每次赠送10积分',
      '推荐会员首次赠送20积分，连续叠加赠送5积分，最多叠加6次',
      '下单送积分首单赠送20积分，下单消费1元赠送3积分',
      '积分兑换商品',
    ],
  ],
])('the page about earning points shows %s', async (_, INTEGRAL_EXPLANATION_CONFIG, texts) => {
  const connection = connect()
  signInUser()
  Object.assign(connection.network.responses, { [config_get]: { INTEGRAL_EXPLANATION_CONFIG }, [points_rules]: rules })
  const { app } = await openAppWith(connection, 'integralshop/integralRule/index')
  expect(app.findAll('tbody tr, .rich-text, .empty').map((it) => it.text())).toEqual(texts)
})
