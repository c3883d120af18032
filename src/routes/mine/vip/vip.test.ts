import { beforeEach, expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { member_levels, member_plans, member_status, membership_buy } from '@/types/endpoints'

const levels = ['银', '金', '黑'].map((title, index) => ({ id: 11 + index, level: index + 1, title, upgradeTerm: '' }))
let connection: ReturnType<typeof connect>
beforeEach(() => {
  connection = connect()
  signInUser()
  connection.network.responses[member_levels] = levels
})

// `level` is the id of a level: 12 is 金.
test.each([
  ['an active membership', { level: 12, levelGrade: 2, expireTime: '2999-01-01 00:00:00' }, ['金', '黑']],
  ['an expired membership', { level: 12, levelGrade: 2, expireTime: '2020-01-01 00:00:00' }, ['银', '金', '黑']],
  ['a membership without an end date', { level: 12, levelGrade: 2 }, ['金', '黑']],
  [
    'an expired membership of a removed level',
    { level: 99, levelGrade: 9, expireTime: '2020-01-01 00:00:00' },
    ['银', '金', '黑'],
  ],
  ['no membership', { level: 0, levelGrade: 0 }, ['银', '金', '黑']],
])(
  'with %s, offers the current and higher levels, or all if there is no current one',
  async (_, status, levelTitles) => {
    connection.network.responses[member_status] = status
    const page = await openAppWith(connection, 'mine/vip/vip')
    expect(page.app.findAll('.level').map((it) => it.attributes('aria-label'))).toEqual(levelTitles)
  },
)

test('shows and sells the plans of the selected level, even if those of another level arrive later', async () => {
  connection.network.responses[member_status] = {}
  const page = await openAppWith(connection, 'mine/vip/vip')
  let resolvePlans: (plans: object[]) => void
  connection.network.responses[member_plans] = new Promise((resolve) => (resolvePlans = resolve))
  await page.tap('立即开通')
  connection.network.responses[member_plans] = [{ id: 3, day: 90, price: 68 }]
  await page.tap('金', '.van-popup')
  resolvePlans!([{ id: 1, day: 30, price: 5 }])
  await page.rendered()
  expect(page.readText()).toContain('立即支付68元')
  await page.press('立即支付68元')
  expect(connection.requestsTo(membership_buy).map(({ fields }) => fields)).toEqual([{ strategyId: '3' }])
})

test("a second tap on the pay button while the sheet closes doesn't buy again", async () => {
  connection.network.responses[member_status] = {}
  connection.network.responses[member_plans] = [{ id: 3, day: 90, price: 68 }]
  const page = await openAppWith(connection, 'mine/vip/vip')
  await page.press('立即开通')
  const payButton = page.app.findAll('button').find((it) => it.text() === '立即支付68元')!
  await payButton.trigger('click')
  await connection.settled()
  await payButton.trigger('click')
  await connection.settled()
  expect(connection.requestsTo(membership_buy)).toHaveLength(1)
})
