import { afterEach, expect, test, vi } from 'vitest'
import { points_log } from '@/types/endpoints'
import { PointsSource } from '@/types/points'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'

afterEach(() => vi.useRealTimers())

test('shows the points changes of January and of last December; a change of 0 has a plus sign only in the current month', async () => {
  const connection = connect()
  signInUser()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-05T12:00') })
  const change = (integralChange: number) => ({ source: PointsSource.checkIn, note: '签到', integralChange })
  connection.network.responses[points_log] = [change(0), change(20), change(-5)]
  const { app } = await openAppWith(connection, 'integralshop/integralDetailed/index')
  expect(connection.requestsTo(points_log).map(({ fields }) => fields.dataTime)).toEqual(['2027-01', '2026-12'])
  expect(app.findAll('.ledger .yen').map((it) => it.text())).toEqual(['+0', '+20', '-5', '0', '+20', '-5'])
})
