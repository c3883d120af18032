import { expect, test } from 'vitest'
import type { MemberLevel } from '@/types/userCentre'
import { heldLevel, levelAhead, upgradeHint } from './levels'

const level = (id: number, upgradeTerm = ''): MemberLevel => ({ id, level: id, title: `${id}`, upgradeTerm })
const three = [level(1), level(2), level(3)]

test.each([
  ['an ordinary member sees the first level', three, {}, 1],
  ['a member sees the next one', three, { levelGrade: 1, level: '1' }, 2],
  ['nobody sees one above the last', three, { levelGrade: 3, level: 3 }, undefined],
  ['of two levels members see none', three.slice(1), { levelGrade: 1, level: 2 }, undefined],
  ['an unknown level leads nowhere', three, { levelGrade: 9, level: 9 }, undefined],
])('%s', (_, levels, status, id) => {
  expect(levelAhead(levels, status)?.id).toBe(id)
})

test('what a level takes is said by its first term', () => {
  expect(upgradeHint(level(1, '{"terms":[{"bind":"order_num","value":60},{"bind":"share_new","value":5}]}'))).toBe(
    '累计购买订单达到60笔即可升级',
  )
  for (const term of ['{"terms":[]}', '{"terms":[{"bind":"luck","value":7}]}', 'broken'])
    expect(upgradeHint(level(1, term))).toBeUndefined()
})

test('a membership counts until its end', () => {
  const member = { levelGrade: 1, levelName: '银针会员' }
  expect(heldLevel(member)).toBe('银针会员')
  expect(heldLevel({ ...member, expireTime: '2999-01-01 00:00:00' })).toBe('银针会员')
  expect(heldLevel({ ...member, expireTime: '2020-01-01 00:00:00' })).toBeUndefined()
})
