import type { MemberLevel, MemberPlan } from '../../src/types/userCentre'

/** Lowest level first. `bind` is what counts for reaching the level (money spent or orders), `value` how much of it. */
const levels: [title: string, bind: string, value: number, rights: [name: string, text: string][]][] = [
  [
    '银针会员',
    'order_money',
    500,
    [
      ['会员价', '标有会员价的唱片按会员价结算，预售与限量版同样适用。'],
      ['生日礼', '生日当月送一张无门槛通用券，可用于全场商品。'],
    ],
  ],
  [
    '金针会员',
    'order_money',
    2000,
    [
      ['会员价', '标有会员价的唱片按会员价结算，预售与限量版同样适用。'],
      ['鉴定费减免', '每月一次免除真伪鉴定费，寄回时由平台承担邮费。'],
      ['生日礼', '生日当月送一张无门槛通用券，可用于全场商品。'],
    ],
  ],
  [
    '典藏会员',
    'order_num',
    60,
    [
      ['会员价', '标有会员价的唱片按会员价结算，预售与限量版同样适用。'],
      ['鉴定费减免', '每月三次免除真伪鉴定费，寄回时由平台承担邮费。'],
      ['预售优先', '独立厂牌的限量黑胶，提前二十四小时开放购买。'],
      ['生日礼', '生日当月送一张无门槛通用券，可用于全场商品。'],
    ],
  ],
]
/** Id of the lowest level. Ids differ from the field `level`, which starts at 1. */
export const FIRST_LEVEL_ID = 11

export const memberLevels = levels.map(([title, bind, value, rights], index): MemberLevel => ({
  id: FIRST_LEVEL_ID + index,
  level: index + 1,
  title,
  upgradeTerm: JSON.stringify({ terms: [{ bind, value }] }),
  pic: `/pictures/static/level-${index + 1}.png`,
  icon: `/pictures/static/level-mark-${index + 1}.png`,
  editorContent: rights.map(([name, text]) => `<h4>${name}</h4><p>${text}</p>`).join(''),
}))

/** Plans by `level`. `day` is the duration in days, `price` is in yuan. */
export const memberPlans: Record<number, MemberPlan[]> = {
  1: [
    { id: 1, day: 30, price: 12 },
    { id: 2, day: 365, price: 98 },
  ],
  2: [
    { id: 3, day: 30, price: 25 },
    { id: 4, day: 90, price: 68 },
    { id: 5, day: 365, price: 198 },
  ],
  3: [
    { id: 6, day: 90, price: 128 },
    { id: 7, day: 365, price: 398 },
  ],
}
