import { expect, test } from 'vitest'
import { dateText } from '../time'
import { Members } from './members'

const inDays = (days: number) => {
  const date = new Date()
  date.setDate(date.getDate() + days)
  return dateText(date)
}

const USER_ID = 1
/** Ids of member levels. */
const [SILVER, GOLD] = [11, 12]

test.each([
  { title: 'extends an active membership of the same level', daysLeft: 20, newLevel: SILVER, expectedDays: 50 },
  { title: 'starts a higher level today', daysLeft: 20, newLevel: GOLD, expectedDays: 30 },
  { title: 'renews an expired membership from today', daysLeft: -20, newLevel: SILVER, expectedDays: 30 },
])('buying 30 days $title', ({ daysLeft, newLevel, expectedDays }) => {
  const members = new Members([[USER_ID, { level: SILVER, expireTime: `${inDays(daysLeft)} 23:59:59` }]])
  members.extend(USER_ID, newLevel, 30)
  expect(members.findActive(USER_ID)).toEqual({ level: newLevel, expireTime: `${inDays(expectedDays)} 23:59:59` })
})
