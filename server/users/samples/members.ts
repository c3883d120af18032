import type { MemberLevel } from '../../../src/types/userCentre'
import { inDays } from '../../time'

const level = (id: number, title: string, bind: string, value: number): MemberLevel => ({
  id,
  title,
  upgradeTerm: JSON.stringify({ terms: [{ bind, value }] }),
})

/** The lowest first. */
export const memberLevels = [
  level(1, '银针会员', 'order_money', 500),
  level(2, '金针会员', 'order_money', 2000),
  level(3, '典藏会员', 'order_num', 60),
]

/** Who has a level, and until when. */
export interface Membership {
  level: number
  expireTime: string
}
export const sampleMembership: Membership = { level: 1, expireTime: `${inDays(200)} 23:59:59` }
