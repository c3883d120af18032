import type { MemberLevel, MemberStatus, UpgradeTerm } from '@/types/userCentre'
import { hasExpired } from '@/users/membership'
import { fromJson } from '@/utils/json'

const hintTexts: Record<string, ((value: number | string) => string) | undefined> = {
  order_money: (value) => `累计消费金额达到${value}元即可升级`,
  order_num: (value) => `累计购买订单达到${value}笔即可升级`,
  share_new: (value) => `分享拉新人数累计达到${value}人即可升级`,
}

/** Describes the first condition for reaching a level; undefined if it is unknown. */
export function upgradeHint({ upgradeTerm }: MemberLevel): string | undefined {
  const [condition] = fromJson<{ terms?: UpgradeTerm[] }>(upgradeTerm)?.terms ?? []
  return condition?.value === undefined ? undefined : hintTexts[condition.bind]?.(condition.value)
}

const hasLevel = ({ levelGrade }: MemberStatus) => Number(levelGrade ?? 0) > 0

/** Index of the user's level; -1 for users without one ("普通会员"), or if `levels` doesn't contain it. */
export const levelIndex = (levels: MemberLevel[], status: MemberStatus = {}) =>
  hasLevel(status) ? levels.findIndex(({ id }) => String(id) === String(status.level)) : -1

/**
 * Level whose upgrade hint is open initially: the one above the user's level. If there are only two levels, users who
 * already have one see no hint.
 */
export function initiallyOpenLevel(levels: MemberLevel[], status: MemberStatus = {}): MemberLevel | undefined {
  if (!hasLevel(status)) return levels[0]
  const index = levelIndex(levels, status)
  return index >= 0 && levels.length > 2 ? levels[index + 1] : undefined
}

/** Name of the user's level; undefined for users without one and after the membership has expired. */
export const activeLevelName = (status: MemberStatus = {}): string | undefined =>
  hasLevel(status) && !hasExpired(status) ? status.levelName : undefined
