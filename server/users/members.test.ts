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
])('sets the end date of a membership: %s', (_, held, left, bought, end) => {
  const members = new Members([[1, { level: held, expireTime: `${inDays(left)} 23:59:59` }]])
  members.extend(1, bought, 30)
  expect(members.findActive(1)).toEqual({ level: bought, expireTime: `${inDays(end)} 23:59:59` })
})
