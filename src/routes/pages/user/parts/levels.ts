/** What the strip of member levels says. */
import type { Id } from '@/types/account'
import type { MemberLevel, MemberStatus, UpgradeTerm } from '@/types/userCentre'
import { isOver } from '@/users/membership'
import { fromJson } from '@/utils/json'

const hints: Record<string, ((value: Id) => string) | undefined> = {
  order_money: (value) => `累计消费金额达到${value}元即可升级`,
  order_num: (value) => `累计购买订单达到${value}笔即可升级`,
  share_new: (value) => `分享拉新人数累计达到${value}人即可升级`,
}

/** What it takes to reach a level. */
export function upgradeHint({ upgradeTerm }: MemberLevel): string | undefined {
  const [term] = fromJson<{ terms?: UpgradeTerm[] }>(upgradeTerm)?.terms ?? []
  return term?.value === undefined ? undefined : hints[term.bind]?.(term.value)
}

const isRaised = ({ levelGrade }: MemberStatus) => Number(levelGrade ?? 0) > 0

/** The place of the user's level among all, -1 for ordinary members. */
export const levelIndex = (levels: MemberLevel[], status: MemberStatus = {}) =>
  isRaised(status) ? levels.findIndex(({ id }) => String(id) === String(status.level)) : -1

/** The level whose hint shows by itself: the next one up. Where there are only two, members see none. */
export function levelAhead(levels: MemberLevel[], status: MemberStatus = {}): MemberLevel | undefined {
  if (!isRaised(status)) return levels[0]
  const at = levelIndex(levels, status)
  return at >= 0 && levels.length > 2 ? levels[at + 1] : undefined
}

/** The name of a membership that still holds. */
export const heldLevel = (status: MemberStatus = {}): string | undefined =>
  isRaised(status) && !isOver(status) ? status.levelName : undefined
