import { expect, test } from 'vitest'
import type { MemberLevel } from '@/types/userCentre'
import { activeLevelName, initiallyOpenLevel, upgradeHint } from './levels'

const level = (id: number, upgradeTerm = ''): MemberLevel => ({ id, level: id, title: `${id}`, upgradeTerm })
const threeLevels = [level(1), level(2), level(3)]

test.each([
  ['that of the first level for users without a level', threeLevels, {}, 1],
  ['that of the next level for users with a level', threeLevels, { levelGrade: 1, level: '1' }, 2],
  ['none for users with the highest level', threeLevels, { levelGrade: 3, level: 3 }, undefined],
  ['none for users with a level if there are only two', threeLevels.slice(1), { levelGrade: 1, level: 2 }, undefined],
  ['none for users whose level is unknown', threeLevels, { levelGrade: 9, level: 9 }, undefined],
])('the upgrade hint that is open initially: %s', (_, levels, status, id) => {
  expect(initiallyOpenLevel(levels, status)?.id).toBe(id)
})

test('the upgrade hint describes the first condition of a level, and is empty if that is unknown', () => {
  expect(upgradeHint(level(1, '{"terms":[{"bind":"order_num","value":60},{"bind":"share_new","value":5}]}'))).toBe(
    '累计购买订单达到60笔即可升级',
  )
  for (const term of ['{"terms":[]}', '{"terms":[{"bind":"luck","value":7}]}', 'broken'])
    expect(upgradeHint(level(1, term))).toBeUndefined()
})

test("the name of the user's level is shown until the membership expires", () => {
  const member = { levelGrade: 1, levelName: '银针会员' }
  expect(activeLevelName(member)).toBe('银针会员')
  expect(activeLevelName({ ...member, expireTime: '2999-01-01 00:00:00' })).toBe('银针会员')
  expect(activeLevelName({ ...member, expireTime: '2020-01-01 00:00:00' })).toBeUndefined()
})
