import { expect, test } from 'vitest'
import { dateText } from '../time'
import { Members } from './members'

const inDays = (days: number) => {
  const date = new Date()
  date.setDate(date.getDate() + days)
  return dateText(date)
}

test.each([
  ['renewing the current level extends it', 11, 20, 11, 50],
  ['a higher level starts today', 11, 20, 12, 30],
  ['renewing an expired level starts today', 11, -20, 11, 30],
])('sets the end date of a membership: %s', (_, currentLevel, daysLeft, newLevel, expectedEnd) => {
  const members = new Members([[1, { level: currentLevel, expireTime: `${inDays(daysLeft)} 23:59:59` }]])
  members.extend(1, newLevel, 30)
  expect(members.findActive(1)).toEqual({ level: newLevel, expireTime: `${inDays(expectedEnd)} 23:59:59` })
})
